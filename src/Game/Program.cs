using KorvelEngine.Game;
using KorvelEngine.Samples;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

internal static class Program
{
    private static int Main(string[] arguments) =>
        arguments is ["content", ..] ? ContentCommand.Run(arguments) : App.Run("Quorrin", arguments, Start, WakeServers);

    private static string FirstScene => CommandLineSignIn.IsWanted ? StartScene.Name : App.GetArgument("--scene") ?? StartScene.Name;

    // They take as long to start as the window does.
    private static void WakeServers()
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
        PlacedTemplates.Register();
        ItemWitness.Listen();
        Scenes.Add<StartScene>(StartScene.Name);
        Scenes.Add<MenuScene>(SceneNameConfig.MENU_MOBILE_SCENE);
        Scenes.Add<LoginScene>(SceneNameConfig.LOGIN_SCENE);
        Scenes.Add<MetaverseScene>(SceneNameConfig.METAVERSE_SCENE);
        Scenes.Add<FirstSteps>("First Steps");
        Scenes.Add<IslandFlight>("Island Flight");
        Scenes.Add<Gallery>("Gallery");
        InterfaceGallery.AddScenes();
        WorldWitness.Add();
        Scenes.FirstLoaded.Add(Singleton.Initialize);
        IMasterServer.Client = new MasterServerLink();
        Scenes.Load(FirstScene);
    }
}
