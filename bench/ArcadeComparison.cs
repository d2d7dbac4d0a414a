using System.Diagnostics;
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace Quorrin.Bench;

/// <summary>How soon each machine of the lobby is on the screen, and what its animation allocates, before a real master server.</summary>
public sealed class ArcadeComparison : Comparison
{
    private const float FrameSeconds = 1 / 60f;
    private const int SteadyFrames = 30;

    public override string Name => "arcade";
    public override string Summary => "opening and playing the four machines (needs a display)";

    // A player opens each machine for the first time once; later rounds would flatter.
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        var master = new BenchMaster();
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", master.Address);
        Environment.SetEnvironmentVariable("QUORRIN_DATA", master.Folder);
        Loop.Claim();
        if (!HiddenWindow.TryOpen(1280, 720, out _, out var reason)) throw new InvalidOperationException(reason);

        Window.SetSize(1280, 720);
        EnterLobby();
        foreach (var machine in MinigameManager.Instance.Minigames.GetAllMinigameData())
            Measure(figures, machine.Minigame!);
        Loop.End();
    }

    private static void EnterLobby()
    {
        GameModels.OpenWorks();
        Singleton.Initialize();
        var signIn = SingletonMasterClient.Register(new() { username = "ana", password = "correct horse", email = "ana@example.org" });
        PlayUntil(() => signIn.IsCompleted);

        Scenes.Add<ArcadeScene>(SceneNameConfig.MINIGAME_MENU);
        Scenes.Load(SceneNameConfig.MINIGAME_MENU);
        PlayUntil(() => Find.First<MachineWarmUp>() is MachineWarmUp { Enabled: false });
    }

    private static void Measure(Figures figures, Template machine)
    {
        var start = Stopwatch.GetTimestamp();
        OnOpenMinigameEvent.Trigger(machine.Make());
        Loop.Frame(FrameSeconds);
        figures.Add($"{machine.Name}: from the click to the end of its first frame",
            Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms", aim: 100);

        PlayUntil(() => Find.All<Label>().Exists(label => label.Name == "Turns" && label.Text == "3"));
        Find.All<Button>().Find(button => button.Name == "Play button")!.Click();

        // The replies come while game time stands still, so that the same stretch of every play is measured.
        for (var end = Stopwatch.GetTimestamp() + Stopwatch.Frequency; Stopwatch.GetTimestamp() < end;)
            Frame(0);
        for (var i = 0; i < 20; i++)
            Frame(FrameSeconds);

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < SteadyFrames; i++)
            Frame(FrameSeconds);
        var allocated = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)SteadyFrames;
        figures.Add($"{machine.Name}: allocated in a frame of its play", allocated, "bytes", aim: 1);
        Find.First<MachineScreen>()!.Hide();
        Frame(FrameSeconds);
    }

    private static void PlayUntil(Func<bool> condition)
    {
        for (var start = Stopwatch.GetTimestamp(); !condition(); Frame(FrameSeconds))
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new TimeoutException("The arcade did not get ready in a minute.");
    }

    private static void Frame(float seconds)
    {
        Loop.Frame(seconds);
        GraphicsDevice.Current!.Finish();
    }
}
