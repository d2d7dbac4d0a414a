using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What journeys may ask about items.</summary>
public static class ItemQuestions
{
    /// <summary>Like "carrot 5"; empty for nothing.</summary>
    [Question("slot")]
    private static string Stack(string slot) =>
        PlayerUI.FindLocalPlayer().IsAlive(out var player) && player.InventoryData.GetItem(int.Parse(slot)) is { } entry
            ? $"{entry.item_id} {entry.quantity}"
            : "";

    [Question("count")]
    private static int CountCarried(string item) =>
        PlayerUI.FindLocalPlayer().IsAlive(out var player) ? player.InventoryData.CountItem(item) : 0;

    [Question("gold")]
    private static int Gold() => PlayerUI.FindLocalPlayer().IsAlive(out var player) ? player.Data.gold : 0;

    /// <summary>Whether a thing with this name lies within five metres of the player.</summary>
    [Question("near")]
    private static bool IsNear(string name) => PlayerCharacter.GetFirst().IsAlive(out var player)
        && Nearest.Among(Selectable.GetAll().FindAll(one => one.Name == name), player.Position, 5f) != null;

    /// <summary>Of the things with this name: where to click it, from the top left.</summary>
    [Question("thing")]
    private static float[]? PixelOfNearest(string name)
    {
        if (!PlayerCharacter.GetFirst().IsAlive(out var player) || TheCamera.GetCamera() == null) return null;

        var thing = Nearest.Among(
            Selectable.GetAll().FindAll(one => one.Name == name && !one.IsOwnAvatar()), player.Position, float.MaxValue);
        if (thing == null) return null;

        var pixel = TheCamera.GetCamera()!.ToScreen(
            thing.Get<Collider>().IsAlive(out var body) ? body.Bounds.Center : thing.Position + Vector3.UnitY);
        return [pixel.X, Window.Height - pixel.Y];
    }
}
