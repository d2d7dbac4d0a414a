using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Game;

// Signing in from the command line. When that fails, the form is there as ever.
public partial class LoginCanvas
{
    private const int SettleMilliseconds = 3000;

    public Vector3 SpawnPosition;

    public void InitNPCServer() => Send(panelLogin, async () =>
    {
        SpawnPosition = Vector3.Zero;
        var refusal = (await SingletonMasterClient.Login(CommandLineSignIn.Request)).Exception;
        if ((refusal ?? await NPCServerBypass()) is not { } failure) SceneNav.Leave(CommandLineSignIn.Scene);
        else if (CommandLineSignIn.IsAlone) App.Fail(exitCode: 1);
        else ShowError(panelLogin, failure);
    });

    /// <summary>Brings a signed-in account as far as the region servers. Null when all went well.</summary>
    public async Task<Exception?> NPCServerBypass()
    {
        var (account, refusal) = await SingletonMasterClient.Account();
        if (account == null) return refusal;

        // The process of the island folk has no window. It saves nothing, and a new one may start while the last one still ends.
        if (!App.IsHeadless && OpenHere(account) is { } taken) return taken;

        // What the hub would have done on the way.
        PlayerData.OpenAccount(account.id!);
        ItemData.Set(GameContent.Get().Items);
        if (await ServerInventory.Sync(account.id!) is { } failure) return failure;

        SpawnPosition = SpawnPoint.FromHome(account);
        if (CommandLineSignIn.Scene != SceneNameConfig.METAVERSE_SCENE) return null;

        try
        {
            await SingletonNetwork.StartClientAwaitable(SpawnPosition, await SingletonMasterClient.GetServersAwaitable());
        }
        catch (Exception error)
        {
            Log.Error(error.Message, this);
            return error;
        }

        await Wait.Milliseconds(SettleMilliseconds);
        return null;
    }
}
