namespace KorvelEngine;

/// <summary>
/// The hours of the saved game, to the second. They are those of the device, and those by which the game ran ahead of it while somebody
/// slept.
/// </summary>
public static class GameClock
{
    private const string AheadKey = "hours_ahead";

    public static float Hours
    {
        get
        {
            var game = PlayerData.LoadLast();
            return (float)((game.day - 1) * 24 + game.currentTime.TimeOfDay.TotalHours + game.GetCustomFloat(AheadKey));
        }
    }

    public static void RunAhead(float hours)
    {
        var game = PlayerData.LoadLast();
        game.SetCustomFloat(AheadKey, game.GetCustomFloat(AheadKey) + hours);
    }
}

/// <summary>
/// A wait by the clock, saved under the id of a thing: it goes on while nobody is near, and while the game is off.
/// </summary>
/// <param name="detail">What the thing waits for, as a part of the saved key.</param>
public sealed class ClockWait(UniqueID? thing, string detail, TimeType unit = TimeType.GameHours)
{
    // Of a thing without an id, of which nothing is saved.
    private float? _unsavedStart;

    public bool IsRunning => StartedAt != null;

    private string Key => thing == null ? "" : thing.GetSubUID(detail);
    private float Now => unit == TimeType.GameDays ? PlayerData.LoadLast().day : GameClock.Hours;

    private float? StartedAt => Key == "" ? _unsavedStart
        : PlayerData.LoadLast().HasCustomFloat(Key) ? PlayerData.LoadLast().GetCustomFloat(Key)
        : null;

    /// <summary>From now on, or from so long ago.</summary>
    public void Start(float alreadyPassed = 0)
    {
        _unsavedStart = Now - alreadyPassed;
        PlayerData.LoadLast().SetCustomFloat(Key, Now - alreadyPassed);
    }

    /// <summary>Unless it runs already, perhaps since an earlier visit.</summary>
    public void StartOnce()
    {
        if (!IsRunning) Start();
    }

    public void Stop()
    {
        _unsavedStart = null;
        PlayerData.LoadLast().RemoveCustomFloat(Key);
    }

    /// <summary>Hours or days since its start; 0 when it does not run.</summary>
    public float GetPassed()
    {
        if (StartedAt is not { } start) return 0;
        if (start <= Now) return Now - start;

        // The device's clock was put back.
        Start();
        return 0;
    }

    public bool HasPassed(float wait) =>
        IsRunning && (unit == TimeType.GameDays ? GetPassed() >= MathF.Round(wait) : GetPassed() > wait);
}
