using System.Globalization;

namespace Quorrin.Journeys;

/// <summary>
/// Records what a player hears in every mode. <c>dotnet run -c Release --project bench sound</c> listens for a minute in each and prints
/// what it measures; the recordings are in artifacts/journeys.
/// </summary>
public sealed class SoundJourney : IDisposable
{
    private const string Hub = "Menu Mobile";
    private const string Island = "Metaverse";
    private const string Battle = "Minigame BattleRoyale";
    private const double UsualSeconds = 5;

    // A wave that is cut off makes a jump from one sample to the next. So does a hard stroke in the music, if a smaller one.
    private const float Crack = 0.05f;

    private static readonly string[] s_modes = [Hub, Island, "Map Editor", "Minigame Menu", Battle, "Item Maker Menu", "Login"];

    private readonly string _folder = Directory.CreateDirectory(Path.Combine(Project.Artifacts, "journeys", "sound")).FullName;
    private readonly double _seconds = double.Parse(
        Environment.GetEnvironmentVariable("QUORRIN_LISTEN") ?? $"{UsualSeconds}", CultureInfo.InvariantCulture);

    private readonly List<string> _report = [];
    private readonly List<string> _faults = [];

    private string Raw => Path.Combine(_folder, "all.raw");

    public void Dispose() => File.Delete(Raw);

    [Fact]
    public void Music_plays_in_every_mode_without_cracks_clipping_or_holes()
    {
        File.Delete(Raw);
        var environment = new Dictionary<string, string> { ["SDL_AUDIO_DRIVER"] = "disk", ["SDL_AUDIO_DISK_OUTPUT_FILE"] = Raw };
        using (var game = new Game(player: "ana", size: "640x360", arguments: ["--scene", Hub], environment: environment))
        {
            game.Arrive(Hub);
            Wait(3);
            foreach (var mode in s_modes)
            {
                if (mode != Hub) Listen($"to {mode}", () => Go(game, mode));
                Listen(mode, () => Play(game, mode));
                if (mode == Island) Listen("mute", () => Mute(game));
            }
        }

        File.WriteAllLines(Path.Combine(_folder, "levels.txt"), _report);
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
    }

    private static void Go(Game game, string mode)
    {
        // The way to the island leads through the hub, and not every scene has one.
        game.Ask($"go {mode}");
        game.Arrive(mode);
        Wait(1);
    }

    private void Play(Game game, string mode)
    {
        if (mode == Battle) game.Ask("truce");
        if (mode == Island) game.Ask("walk 60 40");
        Wait(_seconds);
    }

    private static void Mute(Game game)
    {
        game.Press("Escape");
        game.Click("Sound is on");
        Wait(0.3);
        game.Click("Sound is off");
        Wait(0.3);
        game.Press("Escape");
    }

    private void Listen(string name, Action play)
    {
        var start = new FileInfo(Raw).Length / 8 * 8;
        play();
        var recording = Recording.Read(Raw, start, new FileInfo(Raw).Length / 8 * 8);
        recording.Save(Path.Combine(_folder, $"{name}.wav"));
        _report.Add($"{name,-26}{recording}");

        // A few seconds may be all loud or all soft.
        var isLevel = recording.Seconds < 30 || recording.Level is >= -23 and <= -16;
        var isWhole = recording.LongestSilence < 1 || name == "mute";
        var isCut = recording.LargestJump > Crack && (name == "mute" || name.StartsWith("to "));
        if (recording.TruePeak >= 0 || isCut || !isLevel || !isWhole) _faults.Add(_report[^1]);
    }

    private static void Wait(double seconds) => Thread.Sleep(TimeSpan.FromSeconds(seconds));
}
