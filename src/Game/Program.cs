using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

internal static class Program
{
    private static int Main(string[] arguments) =>
        arguments is ["content", ..] ? ContentCommand.Run(arguments) : App.Run("Quorrin", arguments, Start, StartServers);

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
        Scenes.FirstLoaded.Add(Singleton.Initialize);
        if (FolkServer.IsWanted) FolkServer.Begin();
        Scenes.Load(FirstScene);
    }
}
