using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>What the host of the event stand says about the check-in: it is done in the hub.</summary>
public class NPCCheckInCanvas : NPCDialogueCanvas
{
    public static NPCCheckInCanvas AddTo(Widget canvas)
    {
        var card = MessageCard.AddTo(canvas, "Check-in dialogue", Icons.Calendar, "Daily check-in",
            "The calendar hangs in your hub. Go home once a day and press Check in: there are points for every day, "
            + "and a present for every full week.");
        return card.Object.Add<NPCCheckInCanvas>(dialogue =>
        {
            dialogue.questType = NPCEventType.CheckIn;
            card.AddAnswer("OK", dialogue.OnBackButtonClick);
        });
    }

    public override void OnBackButtonClick() => Hide();
}
