/*
 * Runs the talk at the event stand: a dashboard with choices, each of which leads to a dialogue or
 * the shop. ShowEventDashboard composes the screens when needed, shows the dashboard and asks for
 * the dates of the diamond hunt. A choice of hunt or check-in goes through Choose, which sets
 * currentDialogueCanvas, and then through a Check method that hides the dashboard and shows that
 * dialogue. The Check methods rely on this order, as they use the canvas without testing for null.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The host of the event stand, who offers the diamond hunt, the check-in and the event shop.</summary>
public class ClientNPCController : Script
{
    /// <summary>
    /// Kept apart from the button's text, so that each answer adds the dates to the bare label and
    /// not to a text that already has some.
    /// </summary>
    private const string originalDiamondHunterLabel = "Diamond hunt";

    public NPCEventType currentEventType;
    public NPCDialogueCanvas? currentDialogueCanvas;
    public EventShopCanvas eventShopCanvas = null!;
    public MessageCard EventDashboard = null!;
    public Button buttonDiamondHunter = null!;

    private List<NPCDialogueCanvas> _allDialogueCanvas = [];
    private Button _checkIn = null!;

    /// <summary>The screens are composed at the first talk, and the dates asked at every one.</summary>
    public void ShowEventDashboard()
    {
        // AddScreens sets the dashboard, so later talks skip this. It has to be done before the
        // next lines, which use its button.
        if (EventDashboard == null) SceneObject.Compose(AddScreens);

        // Choices keep their places, so that the ring starts on the first one.
        if (!buttonDiamondHunter.IsInteractable) buttonDiamondHunter.IsWaiting = true;
        // Enabled although the dates are still unknown, as a disabled choice could not hold the
        // focus. The answer below settles whether it stays so.
        buttonDiamondHunter.IsInteractable = true;
        EventDashboard!.Show();
        GameSounds.Play("open");
        GetMinigameDiamondHunterEventData();
    }

    public void GetMinigameDiamondHunterEventData() => StartRoutine(async () =>
    {
        var (data, error) = await SingletonMasterClient.GetMinigameDiamondHunterEventData();
        if (error != null) Toasts.ShowBad(MasterServerError.Explain(error));

        // After an error without data the dates are null, which disables the choice just as an
        // event that is not running does.
        EventDates? dates = data == null ? null : new EventDates(data.eventStartDate, data.eventEndDate);
        buttonDiamondHunter.IsWaiting = false;
        buttonDiamondHunter.IsInteractable = dates is { IsRunning: true };
        // The focus would otherwise rest on a disabled button, so it moves on to the check-in.
        if (!buttonDiamondHunter.IsInteractable && buttonDiamondHunter.HasFocus) Focus.Set(_checkIn);
        // The dates are shown even if the event is not running, so the player sees why the choice
        // is closed.
        if (dates != null) buttonDiamondHunter.Text = $"{Languages.Translate(originalDiamondHunterLabel)} ({dates})";
    });

    public void OnDiamondHunterEventChosen()
    {
        Choose(NPCEventType.DiamondHunter);
        CheckDiamondHunterEventStatus();
    }

    public void OnCheckInChosen()
    {
        Choose(NPCEventType.CheckIn);
        CheckCheckInStatus();
    }

    public void CheckDiamondHunterEventStatus() => StartRoutine(async () =>
    {
        EventDashboard.Hide();
        // Taken before the wait, because another choice may replace currentDialogueCanvas in the
        // meantime.
        var dialogue = (NPCDiamondHunterDialogueCanvas)currentDialogueCanvas!;
        var (quest, error) = await SingletonMasterClient.DiamondHunterGetUserData(new() { shouldCreateNew = true });
        if (error != null) Toasts.ShowBad(MasterServerError.Explain(error));
        // Without a quest no dialogue opens, and the dashboard stays hidden.
        if (quest != null) dialogue.Show(DiamondQuest.StatusOf(quest));
    });

    public void CheckCheckInStatus()
    {
        EventDashboard.Hide();
        currentDialogueCanvas!.Show();
    }

    private void Choose(NPCEventType type)
    {
        currentEventType = type;
        // Find gives null if no dialogue has this type, so a new type needs an entry in
        // _allDialogueCanvas before it is chosen.
        currentDialogueCanvas = _allDialogueCanvas.Find(dialogue => dialogue.questType == type);
    }

    private void OpenShop()
    {
        // The shop is no NPCDialogueCanvas, so it goes round Choose, and currentDialogueCanvas
        // keeps its last value.
        currentEventType = NPCEventType.EventShop;
        EventDashboard.Hide();
        eventShopCanvas.Show();
    }

    private void AddScreens()
    {
        var canvas = Modal.AddCanvas(Object, "Event screens", order: 10);
        // Comes before the choices, since AddChoice puts its buttons on this card.
        EventDashboard = MessageCard.AddTo(canvas, "Event dashboard", Icons.Star, "Event stand", "Hello! What would you like to do?");
        buttonDiamondHunter = AddChoice(originalDiamondHunterLabel, Icons.Search, OnDiamondHunterEventChosen).Named("Hunt choice");
        // Starts disabled, which makes the first ShowEventDashboard mark it as waiting.
        buttonDiamondHunter.IsInteractable = false;
        _checkIn = AddChoice("Daily check-in", Icons.Calendar, OnCheckInChosen);
        AddChoice("Event shop", Icons.Gift, OpenShop);
        EventDashboard.AddAnswer("Goodbye", EventDashboard.Hide, ButtonKind.Chosen);
        EventDashboard.Card.Width = 620;

        _allDialogueCanvas = [NPCDiamondHunterDialogueCanvas.AddTo(canvas), NPCCheckInCanvas.AddTo(canvas)];
        eventShopCanvas = EventShopCanvas.AddTo(canvas);
    }

    private Button AddChoice(string text, Icon icon, Action chosen)
    {
        var choice = EventDashboard.Card.AddButton(text, chosen, icon: icon).Tall(68).After(18);
        choice.IsInList = true;
        return choice;
    }
}
