using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Hints that hold only for the gamepad, or only for keys and mouse.</summary>
public static class DeviceHint
{
    /// <summary>It shows only while the gamepad is in use.</summary>
    public static T ForGamepad<T>(this T hint) where T : Widget => ShowWhile(hint, isGamepad: true);

    /// <summary>It hides while the gamepad is in use.</summary>
    public static T ForKeys<T>(this T hint) where T : Widget => ShowWhile(hint, isGamepad: false);

    private static T ShowWhile<T>(T hint, bool isGamepad) where T : Widget
    {
        Follow();
        Gamepad.UseChanged.Add(hint, Follow);
        return hint;

        void Follow() => hint.Object.SetActive(Gamepad.IsInUse == isGamepad);
    }
}
