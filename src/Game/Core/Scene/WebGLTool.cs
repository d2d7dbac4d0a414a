using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What only a build for the browser has to know.</summary>
public static class WebGLTool
{
    /// <summary>The game runs in the browser of a phone. False in every installed program, also on a phone.</summary>
    public static bool isMobile() => OperatingSystem.IsBrowser() && App.IsMobile;
}
