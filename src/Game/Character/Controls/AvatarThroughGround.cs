using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>On the following camera: while a hill hides the player, their silhouette shows through it. The ground cannot fade.</summary>
[HookOrder(10)]
public class AvatarThroughGround : Script
{
    /// <summary>Seconds between two looks.</summary>
    public float refresh_rate = 0.08f;

    // So many hidden spots of the body are too many.
    private const int HiddenSpots = 2;

    // It stays a little longer, or it would flicker along an uneven edge.
    private const float LingerSeconds = 0.3f;

    // Head, chest and hips, to the right and up.
    private static readonly Vector2[] s_bodySpots = [new(0, 1.2f), new(0, 0.9f), new(-0.15f, 0.6f), new(0.15f, 0.6f), new(0, 0.4f)];

    private readonly List<Renderer> _parts = [];
    private double _nextLook, _until;

    public bool IsShown { get; private set; }

    protected override void OnLateFrame()
    {
        var player = PlayerCharacter.GetFirst();
        if (player == null || Time.UnscaledNow < _nextLook) return;

        _nextLook = Time.UnscaledNow + refresh_rate;
        if (IsHidden(player.Position)) _until = Time.UnscaledNow + LingerSeconds;
        var isWanted = Time.UnscaledNow < _until;

        // Also while it is shown: the player may take something into the hand.
        if (isWanted || IsShown) Show(player, isWanted);
    }

    protected override void OnDisable()
    {
        var player = PlayerCharacter.GetFirst();
        if (player != null && IsShown) Show(player, false);
    }

    private bool IsHidden(Vector3 feet)
    {
        var hidden = 0;
        foreach (var point in s_bodySpots)
        {
            var spot = feet + Transform.Right * point.X + Vector3.UnitY * point.Y;
            if (Physics.Ray(spot, Position - spot, out var hill, Vector3.Distance(spot, Position), 1 << Layers.Cells)
                && hill.Object.Tag != CellTemplates.BorderTag)
                hidden++;
        }

        return hidden >= HiddenSpots;
    }

    private void Show(PlayerCharacter player, bool isShown)
    {
        IsShown = isShown;
        player.Object.GetAllBelow(_parts, inactiveToo: true);
        foreach (var part in _parts)
            if (part is SkinnedRenderer or MeshRenderer) part.ShowsThrough = isShown;
        _parts.Clear();
    }
}
