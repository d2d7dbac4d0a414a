/*
 * Keeps the latest messages with their measured heights and shows them in a recycling list. Add
 * and MeasureAgain measure each message with a hidden ruler line, and the list takes its row
 * heights from those stored values. Each change ends in Fit, which picks the first visible
 * message, sizes the list and sets its scroll offset. Show and Hide switch between the short view
 * at rest and the scrolling one.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>What was said. The last few lines are always there to read; while one writes, the log grows and scrolls.</summary>
public class UIChatLog : Script
{
    private const float LineHeight = 30;
    private const int LinesAtRest = 5;
    private const int LinesWhileWriting = 12;

    public int maxChatMessageToSave = 100;
    public RecyclingList scrollviewChatLog = null!;

    private readonly List<(IChatMessage Message, float Height)> _chatLogs = [];
    private ChatLine _ruler = null!;
    private float _lineWidth;
    /// <summary>
    /// Index in _chatLogs of the list's row 0. The list counts from here, so its callbacks add this
    /// to their index.
    /// </summary>
    private int _firstShown;
    private bool _isShowing;

    /// <summary>The oldest first.</summary>
    public IEnumerable<IChatMessage> Messages => _chatLogs.Select(entry => entry.Message);

    public static UIChatLog AddTo(Column plate, float width)
    {
        var list = plate.AddWidget<RecyclingList>("Chat log").Wide(width).Aligned(Align.End);
        var ruler = ChatLine.AddTo(plate);
        ruler.Object.SetActive(false);
        list.BarRoom = 14;
        list.Step = 2 * LineHeight;
        return plate.Object.Add<UIChatLog>(log =>
        {
            log.scrollviewChatLog = list;
            log._ruler = ruler;
            // Messages are measured without the room of the scroll bar: a width of 446 leaves 432.
            log._lineWidth = width - list.BarRoom;
        });
    }

    public bool IsShowing() => _isShowing;

    protected override void OnCreate()
    {
        scrollviewChatLog.HeightOf = index => _chatLogs[_firstShown + index].Height;
        scrollviewChatLog.Show(0, ChatLine.AddTo, (line, index) => line.Show(_chatLogs[_firstShown + index].Message));
        NetcodeChat.Listen(this, Add);
        Window.SizeChanged.Add(this, MeasureAgain);
        Fit();
    }

    public void Show() => SetShowing(true);
    public void Hide() => SetShowing(false);

    private void SetShowing(bool isShowing)
    {
        _isShowing = isShowing;
        Fit();
    }

    /// <summary>
    /// Takes the reading position before anything changes. It stays null at rest or within one unit
    /// of the end, and the log then follows the newest message.
    /// </summary>
    internal void Add(IChatMessage message)
    {
        // Who reads further up stays at that line.
        float? readAt = _isShowing && scrollviewChatLog.Offset < Hidden() - 1 ? scrollviewChatLog.Offset : null;
        if (_chatLogs.Count == maxChatMessageToSave)
        {
            // The lines below move up by the height of the dropped one: an offset of 900 becomes
            // 870 when 30 go. Null stays null.
            readAt -= _chatLogs[0].Height;
            _chatLogs.RemoveAt(0);
        }

        _ruler.Show(message);
        _chatLogs.Add((message, _ruler.Measure(_lineWidth).Y));
        Fit(readAt);
    }

    // Letters keep a smallest size on the screen, so in a smaller window they take more room.
    private void MeasureAgain()
    {
        _ruler.LayOutNow();
        for (var i = 0; i < _chatLogs.Count; i++)
        {
            _ruler.Show(_chatLogs[i].Message);
            _chatLogs[i] = (_chatLogs[i].Message, _ruler.Measure(_lineWidth).Y);
        }

        Fit();
    }

    /// <summary>
    /// The offset that shows the end of the log: 500 units of messages in a list 360 high give 140.
    /// </summary>
    private float Hidden() => HeightFrom(_firstShown) - scrollviewChatLog.Height;

    private void Fit(float? readAt = null)
    {
        _firstShown = _isShowing ? 0 : FirstAtRest();
        var list = scrollviewChatLog;
        list.Object.SetActive(_chatLogs.Count > 0);
        list.IsTarget = _isShowing;
        list.Height = MathF.Min(HeightFrom(_firstShown), LinesWhileWriting * LineHeight);
        list.Count = _chatLogs.Count - _firstShown;
        list.Rebuild();
        list.LayOutNow();
        // Comes last, since Hidden needs the new _firstShown and the new height.
        list.Offset = readAt ?? Hidden();
    }

    // Whole messages only, and the newest however long it is.
    private int FirstAtRest()
    {
        // Walks back from the newest while the sum stays within 150. Heights 30, 60, 60, 30 give
        // index 1, as the last three make exactly 150. An empty log gives 0.
        var first = Math.Max(0, _chatLogs.Count - 1);
        while (first > 0 && HeightFrom(first - 1) <= LinesAtRest * LineHeight) first--;
        return first;
    }

    private float HeightFrom(int first) => _chatLogs.Skip(first).Sum(entry => entry.Height);
}
