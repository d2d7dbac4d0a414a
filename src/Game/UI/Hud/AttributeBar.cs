/*
 * Each frame it asks the display above it for the player and copies one need's maximum and value
 * to the bar beside it.
 */
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Shows one of the player's needs on the <see cref="ProgressBar"/> of its object.</summary>
public class AttributeBar : Script
{
    public AttributeType attribute;

    private PlayerUI _parentUi = null!;
    private ProgressBar _bar = null!;

    protected override void OnCreate()
    {
        _parentUi = GetAbove<PlayerUI>(inactiveToo: true)!;
        _bar = Get<ProgressBar>()!;
    }

    protected override void OnFrame()
    {
        var player = _parentUi.GetPlayer();
        // Until there is a player with needs, the bar keeps its last numbers.
        if (player == null || !player.Get<PlayerCharacterAttribute>().IsAlive(out var needs)) return;

        _bar.SetMax((int)MathF.Round(needs.GetAttributeMax(attribute)));
        _bar.SetValue((int)MathF.Round(needs.GetAttributeValue(attribute)));
    }
}
