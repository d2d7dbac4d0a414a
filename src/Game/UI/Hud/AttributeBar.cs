using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Shows one of the player's needs on the <see cref="ProgressBar"/> of its object.</summary>
public class AttributeBar : Script
{
    public AttributeType attribute;

    private PlayerUI parent_ui = null!;
    private ProgressBar bar = null!;

    protected override void OnCreate()
    {
        parent_ui = GetAbove<PlayerUI>(inactiveToo: true)!;
        bar = Get<ProgressBar>()!;
    }

    protected override void OnFrame()
    {
        var player = parent_ui.GetPlayer();
        if (player == null || !player.Get<PlayerCharacterAttribute>().IsAlive(out var needs)) return;

        bar.SetMax((int)MathF.Round(needs.GetAttributeMax(attribute)));
        bar.SetValue((int)MathF.Round(needs.GetAttributeValue(attribute)));
    }
}
