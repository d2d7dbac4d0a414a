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
        if (refusal != null) ShowError(panelLogin, refusal);
        else if (await NPCServerBypass()) SceneNav.Leave(CommandLineSignIn.Scene);
        else Card.Show(panelLogin);
    });

    /// <summary>Brings a signed-in account as far as the region servers. False, and logged, when that fails.</summary>
    public async Task<bool> NPCServerBypass()
    {
        if (await SingletonMasterClient.GetAccountAwaitable() is not { } account) return false;

        // What the hub would have done on the way.
        PlayerData.OpenAccount(account.id!);
        ItemData.Set(GameContent.Get().Items);
        if (await ServerInventory.Sync(account.id!) != null) return false;

        SpawnPosition = new(account.x, account.y, account.z);
        if (CommandLineSignIn.Scene != SceneNameConfig.METAVERSE_SCENE) return true;

        try
        {
            await SingletonNetwork.StartClientAwaitable(SpawnPosition, await SingletonMasterClient.GetServersAwaitable());
        }
        catch (Exception error)
        {
            Log.Error(error.Message, this);
            return false;
        }

        await Wait.Milliseconds(SettleMilliseconds);
        return true;
    }
}
