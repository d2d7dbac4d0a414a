using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>Tells what came of minting an item. It stands on a canvas.</summary>
public class LazyMintCanvas : Script
{
    public Popup? PanelLazyMint;

    private static LazyMintCanvas? s_instance;

    /// <summary>That of the present scene, or null.</summary>
    public static LazyMintCanvas? Get() => s_instance == null ? null : s_instance;

    protected override void OnCreate() => s_instance = this;

    public void ShowLazyMintPanel(string displayMessage, string buttonLabel)
    {
        if (PanelLazyMint != null) PanelLazyMint.Close();
        PanelLazyMint = Dialog.ShowMessage(Get<Canvas>()!, "Minting", displayMessage, buttonLabel, sign: Icons.Spark);
    }
}
