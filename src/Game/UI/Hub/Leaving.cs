using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The ways out of a scene: home to the hub, or out to the sign-in screen.</summary>
public class Leaving : Script
{
    /// <summary>Goes to the hub, unless the master server no longer knows the player. One that does not answer signs nobody out.</summary>
    public static void GoHome()
    {
        // As a part of the scene it ends with it, and a late answer moves nobody.
        if (Find.First<Leaving>() == null) new SceneObject("Leaving").Add<Leaving>();
    }

    public static void SignOut()
    {
        _ = SingletonMasterClient.Logout();
        SingletonNetwork.Dispose();
        SceneNav.Leave(SceneNameConfig.LOGIN_SCENE);
    }

    protected override void OnCreate() => StartRoutine(async () =>
    {
        // The hub goes on with the same cover.
        if (Find.First<LoadingCover>(inactiveToo: true).IsAlive(out var cover)) cover.Show("Opening your backpack", 0, 0, seconds: 1);
        if (MasterServerError.IsRefusal((await SingletonMasterClient.Account()).Exception)) SignOut();
        else SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);
    });
}
