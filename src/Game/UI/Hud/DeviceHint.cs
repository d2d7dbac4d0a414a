using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Hints that hold only for the gamepad, or only for keys and mouse.</summary>
public static class DeviceHint
{
    private const float NeedTop = 112;
    private const float NeedHeight = 58;

    /// <summary>It shows only while the gamepad is in use.</summary>
    public static T ForGamepad<T>(this T hint) where T : Widget => ShowWhile(hint, isGamepad: true);

    /// <summary>It hides while the gamepad is in use.</summary>
    public static T ForKeys<T>(this T hint) where T : Widget => ShowWhile(hint, isGamepad: false);

    /// <summary>What a screen needs that can't be used with a gamepad. It shows only while somebody tries.</summary>
    public static void AddNeed(this Widget edges, string text)
    {
        var notice = edges.AddRow(14).Tall(NeedHeight).At(Spot.Top, 0, NeedTop).Named("Need");
        notice.Look = Look.Danger;
        notice.Corner = 29;
        notice.Padding = new Sides(20, 0, 26, 0);
        notice.AddSymbol(Icons.Warning);
        notice.AddLabel(text, TextStyle.Button);
        notice.ForGamepad();
        PlaceToasts();
        Gamepad.UseChanged.Add(notice, PlaceToasts);

        void PlaceToasts() => Toasts.Place = Gamepad.IsInUse ? new Vector2(0, NeedTop + NeedHeight + 12) : Toasts.UsualPlace;
    }

    private static T ShowWhile<T>(T hint, bool isGamepad) where T : Widget
    {
        Follow();
        Gamepad.UseChanged.Add(hint, Follow);
        return hint;

        void Follow() => hint.Object.SetActive(Gamepad.IsInUse == isGamepad);
    }
}
