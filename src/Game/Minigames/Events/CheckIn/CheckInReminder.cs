using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>Says on the hub's card whether today's present still waits. Until the server has told, it offers the calendar.</summary>
public class CheckInReminder : Script
{
    private Button _button = null!;
    private Label _note = null!;

    // From 0; null while it is not known, and when the event is over.
    private int? _today;
    private bool _isCollected;
    private DateTime _fetchedOn;

    public static void AddTo(Button button, Label note) => button.Object.Add<CheckInReminder>(reminder =>
    {
        reminder._button = button;
        reminder._note = note;
    });

    protected override void OnCreate()
    {
        Languages.Changed.Add(this, Show);
        EventBus.Listen<WonPointUpdateEvent>(this, _ => StartRoutine(FetchToday));
    }

    // At midnight the next present waits.
    protected override void OnFrame()
    {
        if (Time.Universal.Date != _fetchedOn) StartRoutine(FetchToday);
    }

    private async Task FetchToday()
    {
        // Until the answer is there, the present may have been collected; what is collected stays so until midnight.
        _today = null;
        _isCollected &= Time.Universal.Date == _fetchedOn;
        _fetchedOn = Time.Universal.Date;
        Show();
        if ((await SingletonMasterClient.FetchEventData()).Result is not { } dates) return;
        if ((await SingletonMasterClient.FetchCheckInData()).Result is not { checkInData: { } days }) return;

        var today = (Time.Universal - dates.eventStartDate.Date).Days;
        _today = today >= 0 && today < days.Count ? today : null;
        _isCollected = _today != null && days[today];
        Show();
    }

    private void Show()
    {
        _button.Text = Languages.Translate(_today == null || _isCollected ? "See the calendar" : "Check in");
        _note.Text = _isCollected ? Languages.Translate("Today's present is yours")
            : _today is { } day ? string.Format(Languages.Translate("Day {0} is ready for you"), day + 1)
            : Languages.Translate("A present for every day you come");
    }
}
