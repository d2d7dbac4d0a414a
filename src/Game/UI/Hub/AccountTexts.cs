/*
 * Fills three labels that its owner has to assign before calling Show. Show writes the name and
 * the shortened address at once; the points come from the server, so FetchPoints writes them
 * later, and again after a WonPointUpdateEvent.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The player's name, wallet and points, wherever a screen shows them.</summary>
public class AccountTexts : Script
{
    public Label Username = null!, WalletID = null!, textUserWonPoint = null!;

    private const float WidestName = 280;

    /// <summary>
    /// Null until the server has answered once. It is kept so that a change of language can redraw
    /// the text without asking again.
    /// </summary>
    private int? _points;

    /// <summary>The ends of an address are enough to know it by.</summary>
    public static string Shorten(string? address) => address is { Length: > 7 } ? $"{address[..4]}...{address[^6..]}" : "N/A";

    public static string InWords(int points) => string.Format(Languages.Translate("{0} Points"), points);

    protected override void OnCreate()
    {
        EventBus.Listen<WonPointUpdateEvent>(this, _ => FetchPoints());
        Languages.Changed.Add(this, ShowPoints);
    }

    public void Show(ClientResponseAccount account)
    {
        Username.MaxWidth = WidestName;
        Username.Text = account.username ?? "";
        WalletID.Text = Shorten(account.address);
        FetchPoints();
    }

    public void FetchPoints() => StartRoutine(async () =>
    {
        // Without a result the last known points stay on the screen.
        if ((await SingletonMasterClient.GetUserWonPoints()).Result is not { } balance) return;

        _points = balance.wonPoint;
        ShowPoints();
    });

    private void ShowPoints()
    {
        if (_points != null) textUserWonPoint.Text = InWords(_points.Value);
    }
}

/// <summary>The player has won or spent points.</summary>
public readonly record struct WonPointUpdateEvent
{
    /// <summary>
    /// The event carries no amount, so AccountTexts asks the server for it.
    /// </summary>
    public static void Trigger() => EventBus.Raise(new WonPointUpdateEvent());
}
