using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Tells a player who clicks a tree or a rock which tool is missing in their hand.</summary>
public class ToolHint : Script
{
    protected override void OnCreate() => Get<Selectable>()!.onSelect.Add(OnSelect);

    private void OnSelect()
    {
        var player = PlayerCharacter.GetFirst();
        if (player == null || Get<Destructible>()!.required_item is not { } tool || player.EquipData.HasItemInGroup(tool)) return;

        PlayerMessage.Show($"{Languages.Translate("You need this in your hand")}: {Languages.Translate(tool.title)}");
    }
}
