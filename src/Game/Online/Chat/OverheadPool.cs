using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>Lends out things that hang over heads and keeps them there. It stands beside a widget that fills the screen.</summary>
public abstract class OverheadPool<T> : Script where T : OverheadItem
{
    private const float FarthestSeen = 30;

    // With room for a hat.
    private const float HeadHeight = 1.52f;

    private const float GlideRate = 14;

    // In a dense crowd it is enough to look at so many of the others.
    private const int MaxNeighbours = 12;

    /// <summary>They come and go with it, though they are not on its canvas.</summary>
    public Widget display = null!;

    private readonly List<T> _active = [];
    private readonly Stack<T> _free = [];
    private Widget _sheet = null!;

    /// <summary>Canvas units from the head to the lower edge.</summary>
    protected abstract float Lift { get; }

    /// <summary>Left free between two that hang over people who stand together.</summary>
    protected abstract float Gap { get; }

    /// <summary>How far one may rise above its usual place to keep clear of the others.</summary>
    protected virtual float HighestRise => float.PositiveInfinity;

    /// <summary>The one over the lower head keeps its place and the other rises. Otherwise the newer one rises.</summary>
    protected virtual bool PutsLowerHeadFirst => false;

    /// <summary>In the order in which they take their places.</summary>
    protected IReadOnlyList<T> Active => _active;

    protected override void OnCreate()
    {
        _sheet = Get<Widget>()!;
        Loop.BeforeDrawing.Add(this, PlaceAll);
    }

    /// <summary>It follows the avatar's model, which sinks into water and rises onto a saddle.</summary>
    public T Take(SceneObject avatar)
    {
        var item = _free.TryPop(out var used) ? used : Make();
        item.transformToFollow = avatar.GetBelow<Animator>().IsAlive(out var model) ? model.Transform : avatar.Transform;
        item.Avatar = avatar;
        item.Rise = 0;
        item.HeadHeight = float.PositiveInfinity;
        _active.Add(item);
        return item;
    }

    public void Release(T item)
    {
        if (!_active.Remove(item) || item == null) return;

        item.transformToFollow = null;
        item.Avatar = null;
        item.Object.SetActive(false);
        _free.Push(item);
    }

    /// <inheritdoc cref="Lift"/>
    protected virtual float LiftOf(T item) => Lift;

    /// <summary>Puts a new one into the layer.</summary>
    protected abstract T AddItem(Widget layer);

    private T Make()
    {
        var item = AddItem(_sheet);
        item.Frame.At(Spot.BottomLeft).Pivot = new Vector2(0.5f, 0);
        return item;
    }

    private void PlaceAll()
    {
        if (_active.Count == 0 || !Cameras.Main.IsAlive(out var camera)) return;

        _sheet.Alpha = AlphaOf(display);
        if (PutsLowerHeadFirst) MoveLowerHeadsForward();
        var scale = _sheet.Canvas!.Scale;
        for (var i = 0; i < _active.Count; i++)
        {
            var item = _active[i];
            var owner = item.transformToFollow!;
            var head = owner.Position + Vector3.UnitY * HeadHeight;
            var pixel = camera.ToScreen(head);
            var isSeen = owner.Object.IsActiveInHierarchy && pixel.Z > camera.Near
                && Vector3.Distance(head, camera.Position) <= FarthestSeen;
            item.Object.SetActive(isSeen);
            item.HeadHeight = isSeen ? pixel.Y / scale : float.PositiveInfinity;
            if (!isSeen) continue;

            // On whole pixels it is not painted anew while its owner only breathes.
            var place = new Vector2(MathF.Round(pixel.X), MathF.Round(pixel.Y)) / scale;
            var half = item.Frame.Size.X / 2;
            var middle = MoveIntoView(place.X, half);
            item.PointAt(half + place.X - middle);
            place.X = middle;
            var lift = LiftOf(item);
            place.Y += lift + Rise(i, place + Vector2.UnitY * lift);
            Place(item.Frame, place, isHeadSeen: pixel.Y < Window.Height);
        }
    }

    // The order changes rarely, so that a step in each frame is enough. Heads at almost the same height do not take turns.
    private void MoveLowerHeadsForward()
    {
        for (var i = 1; i < _active.Count; i++)
            if (_active[i].HeadHeight < _active[i - 1].HeadHeight - Gap) (_active[i - 1], _active[i]) = (_active[i], _active[i - 1]);
    }

    // Whole for as long as the head is in the picture. Then it leaves with the head.
    private float MoveIntoView(float head, float half)
    {
        var width = _sheet.Size.X;
        if (width < 2 * half) return head;

        var seen = Math.Clamp(head, 0, width);
        return Math.Clamp(seen, half, width - half) + head - seen;
    }

    // Over a head near the upper edge it slides down, so that all of it can be read.
    private void Place(Widget frame, Vector2 place, bool isHeadSeen)
    {
        var highest = isHeadSeen ? _sheet.Size.Y - frame.Size.Y : float.PositiveInfinity;
        frame.AnchoredPosition = place with { Y = MathF.Min(place.Y, highest) };
    }

    private float Rise(int index, Vector2 place)
    {
        var item = _active[index];
        var size = item.Frame.Size;
        var free = place.Y;
        for (var i = Math.Max(0, index - MaxNeighbours); i < index; i++)
        {
            if (!_active[i].Object.IsActive) continue;

            var older = _active[i].Frame;
            var isBeside = MathF.Abs(older.AnchoredPosition.X - place.X) >= (older.Size.X + size.X) / 2;
            var isBelow = free + size.Y + Gap <= older.AnchoredPosition.Y;
            if (!isBeside && !isBelow) free = MathF.Max(free, older.AnchoredPosition.Y + older.Size.Y + Gap);
        }

        var wanted = MathF.Min(free - place.Y, HighestRise);
        var isThere = MathF.Abs(item.Rise - wanted) < 1;
        return item.Rise = isThere ? wanted : float.Lerp(item.Rise, wanted, MathF.Min(1, GlideRate * Time.Delta));
    }

    private static float AlphaOf(Widget? widget) => widget == null ? 1 : widget.Object.IsActive ? widget.Alpha * AlphaOf(widget.Parent) : 0;
}
