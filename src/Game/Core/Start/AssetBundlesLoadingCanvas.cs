using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The gate of the game: asks whether it is open and whether this version may play, then shows hints while the content is loaded.</summary>
public class AssetBundlesLoadingCanvas : Script
{
    private const float FirstHintSeconds = 10f;
    private const float HintSeconds = 5f;

    public AssetBundlesManager assetBundlesManager = null!;
    public Label textDisplay = null!;
    public string[] contents = [];
    public int currentIndex;

    protected override void OnCreate()
    {
        assetBundlesManager.OnFailed.Add(this, reason => Refuse("The island has not arrived", reason, Icons.Warning));
        StartRoutine(PassGate);
    }

    private async Task PassGate()
    {
        if (await FindClosed() is { } reason) Refuse("Closed for a moment", reason, Icons.Clock);
        else if (await FindTooOld() is { } advice) Refuse("There is a new version", advice, Icons.Reload);
        else LetIn();
    }

    /// <summary>Why the game is closed, or null.</summary>
    private static async Task<string?> FindClosed()
    {
        try
        {
            await Server.GameMaintenance();
            return null;
        }
        catch (Exception error)
        {
            return error.Message;
        }
    }

    /// <summary>Why this version may not play, or null.</summary>
    private static async Task<string?> FindTooOld()
    {
        try
        {
            return await Server.GameVersion(App.Version) ? null : "Get the new one, and everything will wait where you left it.";
        }
        catch (Exception error)
        {
            return error.Message;
        }
    }

    private static IMasterServer Server => IMasterServer.Client ?? throw new InvalidOperationException("This build has no way to ask the server.");

    private void LetIn()
    {
        assetBundlesManager.StartLoadingAssetBundles();
        Repeat(FirstHintSeconds, HintSeconds, ChangeDisplayText);
    }

    /// <summary>Shows the next hint; after the last one they begin anew.</summary>
    public void ChangeDisplayText()
    {
        currentIndex = (currentIndex + 1) % contents.Length;
        textDisplay.Text = contents[currentIndex];
    }

    // However the notice is closed, the game ends.
    private void Refuse(string title, string reason, Icon sign) => Dialog.Tell(textDisplay, title, reason, "Quit", sign: sign).Closed.Add(Quit);

    public void Quit() => App.Quit();
}
