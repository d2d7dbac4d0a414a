using Combat;
using KorvelEngine;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;

namespace Quorrin.Bench;

/// <summary>Twenty matches of the computer alone, faster than life. Each must end with one winner, no error and nobody stuck.</summary>
public sealed class MatchesComparison : Comparison
{
    public const float LongestSeconds = 420;

    private const int Matches = 20;

    public override string Name => "matches";
    public override string Summary => "twenty battles of computer fighters without a window: winners, errors, fighters stuck, length";
    public override int Rounds => 1;

    public static void Prepare()
    {
        // Nobody answers there: names and reports are not measured, and no local servers are started for them.
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", "http://127.0.0.1:1");
        Loop.Claim();
        Log.WritesToConsole = false;
        GameModels.OpenWorks();
        GameTemplates.Register();
    }

    public override void Run(Figures figures)
    {
        var errors = 0;
        void Count(LogEntry entry)
        {
            if (entry.Level is LogLevel.Info or LogLevel.Warning) return;
            if (errors++ < 10) Console.Error.WriteLine($"{entry.Source}: {entry.Error?.ToString() ?? entry.Text}");
        }

        Log.Written += Count;
        var matches = Enumerable.Range(1, Matches).Select(Play).ToList();
        Log.Written -= Count;

        figures.Add("matches without exactly one winner", matches.Count(match => !match.HasOneWinner), "", aim: 1);
        figures.Add("errors in the log", errors, "", aim: 1);
        figures.Add("the longest that a fighter walked without getting anywhere", matches.Max(match => match.LongestStuck), "s", aim: 4);
        figures.Add("the shortest match", matches.Min(match => match.Seconds), "s");
        figures.Add("the median match", Figures.MedianOf(matches.Select(match => match.Seconds)), "s");
        figures.Add("the longest match", matches.Max(match => match.Seconds), "s");
    }

    private static Result Play(int number)
    {
        Prepare();
        Scenes.Add<ComputerBattleScene>(ComputerBattleScene.Name);
        Scenes.Load(ComputerBattleScene.Name);
        Loop.Frame(1 / 60f);

        var record = Find.First<MatchRecord>()!;
        while (NetworkPlayerManager.Instance.Winner == null && Time.SinceSceneLoad < LongestSeconds) Loop.Frame(1 / 60f);

        var winner = NetworkPlayerManager.Instance.Winner;
        var hasOneWinner = winner != null && Fighter.All.Where(fighter => !fighter.IsDead).SequenceEqual([winner]);
        var result = new Result(hasOneWinner, Time.SinceSceneLoad, record.LongestStuckSeconds);
        Console.WriteLine($"match {number}: {record}");
        Loop.End();
        return result;
    }

    private sealed record Result(bool HasOneWinner, double Seconds, double LongestStuck);
}
