/*
 * Signs in with the request from the command line, then reads the account for its stored position
 * and leaves for the scene named there. When either request fails, no scene change follows.
 */
using System.Numerics;
using KorvelEngine.Analytics;
using Quorrin.Engine;

namespace KorvelEngine.Game;

// Signing in from the command line, without a look at the forms.
public partial class LoginCanvas
{
    public Vector3 SpawnPosition;

    public void InitNPCServer() => StartRoutine(async () =>
    {
        SpawnPosition = Vector3.Zero;
        if ((await SingletonMasterClient.Login(CommandLineSignIn.Request)).Exception == null) await NPCServerBypass();
    });

    private async Task NPCServerBypass()
    {
        if (await SingletonMasterClient.GetAccountAwaitable() is not { } account) return;

        SpawnPosition = new(account.x, account.y, account.z);
        LeaveFor(CommandLineSignIn.Scene);
    }

    private static void LeaveFor(string scene)
    {
        // ActiveName is read before GoTo, so the event names the scene being left.
        SceneChangeEvent.Trigger(Scenes.ActiveName, scene);
        SceneNav.GoTo(scene);
    }
}
