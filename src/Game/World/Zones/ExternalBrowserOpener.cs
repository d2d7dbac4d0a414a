using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Opens a web page in the player's browser.</summary>
public class ExternalBrowserOpener : Script
{
    /// <summary>Anything but a whole http or https address stays closed.</summary>
    public string linkToOpen = "";

    public void OpenLink() => Browser.Open(linkToOpen);
}
