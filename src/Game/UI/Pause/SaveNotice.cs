using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Tells the player when the saved game was not as it should be.</summary>
public static class SaveNotice
{
    public static void Show(Widget screen)
    {
        if (SaveSystem.TakeNotice() is { } notice) Dialog.ShowMessage(screen, "About your saved game", notice, "OK", sign: Icons.Warning);
    }
}
