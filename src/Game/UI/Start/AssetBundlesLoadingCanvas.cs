using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// The first screen: checks whether the game is open and whether this version may play, then shows hints while the content is loaded.
/// </summary>
public class AssetBundlesLoadingCanvas : Script
{
    private const float FirstHintSeconds = 10f;
    private const float HintSeconds = 5f;

    public AssetBundlesManager assetBundlesManager = null!;
    public Label textDisplay = null!;
    public string[] contents = [];
    public int currentIndex;

    /// <summary>The game goes no further, and a notice says why.</summary>
    public Signal Stopped { get; } = new();

    protected override void OnCreate()
    {
        var gate = new Gate(textDisplay, Quit);
        assetBundlesManager.OnFailed.Add(this, reason =>
        {
            gate.Refuse("The island has not arrived", reason, Icons.Warning);
            Stopped.Raise();
        });
        StartRoutine(async () =>
        {
            if (await gate.Check()) StartLoading();
            else Stopped.Raise();
        });
    }

    public void Quit() => App.Quit();

    private void StartLoading()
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
}
