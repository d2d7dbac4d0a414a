using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Analytics;

/// <summary>
/// Counts the minutes that people play, and reports them to the master server whenever the game goes away, comes back or ends.
/// </summary>
public class Analytics : Script
{
    public DateTime startTime;
    public DateTime endTime;

    /// <summary>Minutes of the last stretch.</summary>
    public float timePlayed;

    protected override void OnCreate()
    {
        // The first scene comes again with each "Try again".
        if (Find.All<Analytics>().Count > 1)
        {
            Object.DestroyNow();
            return;
        }

        startTime = Time.Universal;
        Scenes.Keep(Object);
    }

    protected override void OnAppPause(bool paused)
    {
        Report();
        startTime = endTime;
    }

    protected override void OnQuit() => Report();

    // A report that fails is lost; nobody wants to wait for it.
    private void Report()
    {
        endTime = Time.Universal;
        timePlayed = (float)(endTime - startTime).TotalMinutes;

        // Play time is counted only for an account.
        if (Singleton.Get<SingletonMasterClient>().AuthToken != null)
            _ = SingletonMasterClient.SendAnalytics(new() { timePlayed = timePlayed });
    }
}
