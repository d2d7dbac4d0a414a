/*
 * Starts the game, or the content command when that is the first argument. A packaged game with a
 * window runs as a child of itself, because the memory budget must be in the environment before
 * the runtime starts. App.Run then gets Start, which registers everything before the first scene
 * loads, and StartServers.
 */
using System.Diagnostics;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

internal static class Program
{
    // The runtime takes the budget of generation 0 from its environment only. ./play sets it too, and says why.
    private const string BudgetVariable = "DOTNET_GCgen0size";
    /// <summary>
    /// The runtime reads this setting as hexadecimal: 0x4000000 is 67,108,864 bytes, or 64 MiB.
    /// </summary>
    private const string Budget = "4000000";

    private static int Main(string[] arguments)
    {
        if (arguments is ["content", ..]) return ContentCommand.Run(arguments);
        if (App.IsPackage && TestOptions.FindRefused(arguments) is { } refused)
        {
            Console.Error.WriteLine($"{refused} is for tests. It works with {TestOptions.Switch}=on in the environment.");
            return 1;
        }

        // The child finds the variable set and takes the second branch, so it starts no further
        // child.
        return App.IsPackage && !arguments.Contains("--headless") && Environment.GetEnvironmentVariable(BudgetVariable) == null
            ? RunWithBudget(arguments)
            : App.Run("Quorrin", arguments, Start, StartServers);
    }

    private static int RunWithBudget(string[] arguments)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [.. arguments, "--parent", $"{Environment.ProcessId}"]);
        start.Environment[BudgetVariable] = Budget;
        using var game = Process.Start(start)!;
        // The parent stays until the game ends, so whoever started it sees one process and the
        // game's own exit code.
        game.WaitForExit();
        return game.ExitCode;
    }

    /// <summary>
    /// A wish to sign in by the command line wins over --scene.
    /// </summary>
    private static string FirstScene => CommandLineSignIn.IsWanted ? StartScene.Name : App.GetArgument("--scene") ?? StartScene.Name;

    // They take as long to start as the window does.
    private static void StartServers()
    {
        if (FirstScene == StartScene.Name) MasterServerAddress.Find();
    }

    private static void Start()
    {
        GameModels.OpenWorks();
        GameContent.OpenLanguages();
        PictureSettings.ApplyToWindow();
        Button.AnyClicked.Add(GameSounds.Click);
        FileDialogs.Fallback = FileList.Show;
        MessageToasts.Listen();
        GameTemplates.Register();
        Scenes.AddAll(typeof(Program).Assembly);
        // Must be added before Scenes.Load below, or the first load would pass without it.
        Scenes.FirstLoaded.Add(Singleton.Initialize);
        if (FolkServer.IsWanted) FolkServer.Begin();
        Scenes.Load(FirstScene);
    }
}
