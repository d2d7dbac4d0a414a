using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Asks the host of the event stand what is on.</summary>
public class ActionTalkNPC : SAction
{
    public ActionTalkNPC()
    {
        title = "Talk";
        iconAction = Icons.Chat;
    }

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (select.Get<ClientNPCController>().IsAlive(out var host)) host.ShowEventDashboard();
    }
}
