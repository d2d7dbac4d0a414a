using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.ChatSystem;

/// <summary>Lends out things that hang over heads and keeps them there. It stands beside a widget that fills the screen.</summary>
public abstract class OverheadPool<T> : Script where T : OverheadItem
{
    private const float FarthestSeen = 30;

    // With room for a hat.
    private const float HeadHeight = 1.52f, PillowHeight = 0.7f;
    private const float LieDownSeconds = 0.4f;

    // Even a long speech bubble does not reach into the picture from there.
    private const float Margin = 640;

    private static readonly Comparison<T> s_lowestFirst = static (one, other) => one.Rank.CompareTo(other.Rank);

    /// <summary>They come and go with it, though they are not on its canvas.</summary>
    public Widget display = null!;

    private readonly List<T> _active = [];
    private readonly Stack<T> _free = [];
    private Widget _sheet = null!;
    private LabelStack _stack = null!;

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
        _stack = new LabelStack(Gap, fillsGaps: true);
        Loop.BeforeDrawing.Add(this, PlaceAll);
    }

    /// <summary>It follows the avatar's model, which sinks into water and rises onto a saddle.</summary>
    public virtual T Take(SceneObject avatar)
    {
        var item = _free.TryPop(out var used) ? used : Make();
        item.Avatar = avatar;
        item.Body = avatar.GetBelow<Animator>();
        item.transformToFollow = item.Body.IsAlive(out var body) ? body.Transform : avatar.Transform;
        item.AboveFeet = HeadHeight;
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
        item.Body = null;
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
        item.Frame.At(Spot.Center).Pivot = new Vector2(0.5f, 0);
        return item;
    }

    private void PlaceAll()
    {
        if (_active.Count == 0 || !Cameras.Main.IsAlive(out var camera)) return;

        _sheet.Alpha = AlphaOf(display);
        if (PutsLowerHeadFirst) _active.Sort(s_lowestFirst);
        _stack.Clear();
        foreach (var item in _active)
        {
            var head = FindHead(item, camera);
            item.Object.SetActive(head != null);
            item.HeadHeight = head?.Y ?? float.PositiveInfinity;
            if (head != null) Place(item, head.Value);
        }
    }

    private Vector2? FindHead(T item, Camera camera)
    {
        var owner = item.transformToFollow!;
        var height = item.Body.IsAlive(out var body) && body.IsSet("Sleep") ? PillowHeight : HeadHeight;
        item.AboveFeet = Vectors.MoveToward(item.AboveFeet, height, (HeadHeight - PillowHeight) / LieDownSeconds * Time.UnscaledDelta);
        var head = owner.Position + Vector3.UnitY * item.AboveFeet;
        var isNear = owner.Object.IsActiveInHierarchy && Vector3.Distance(head, camera.Position) <= FarthestSeen;
        return isNear ? WorldLabel.Project(_sheet, camera, head, Margin) : null;
    }

    private void Place(T item, Vector2 head)
    {
        // On whole pixels it is not painted anew while its owner only breathes.
        var scale = _sheet.Canvas!.Scale;
        var place = Vector2.Round(head * scale) / scale;
        var size = item.Frame.Size;
        var middle = MoveIntoView(place.X, size.X / 2);
        item.PointAt(size.X / 2 + place.X - middle);
        place.X = middle;
        place.Y += LiftOf(item);
        item.Rise = LabelStack.Glide(item.Rise, MathF.Min(_stack.FindRise(place, size), HighestRise));
        place.Y += item.Rise;

        // Over a head near the upper edge it slides down, so that all of it can be read.
        var top = _sheet.Size.Y / 2;
        if (head.Y < top) place.Y = MathF.Min(place.Y, top - size.Y);
        WorldLabel.Place(item.Frame, place);
        _stack.Take(place, size);
    }

    // Whole for as long as the head is in the picture. Then it leaves with the head.
    private float MoveIntoView(float head, float half)
    {
        var edge = _sheet.Size.X / 2;
        if (edge < half) return head;

        var seen = Math.Clamp(head, -edge, edge);
        return Math.Clamp(seen, half - edge, edge - half) + head - seen;
    }

    private static float AlphaOf(Widget? widget) => widget == null ? 1 : widget.Object.IsActive ? widget.Alpha * AlphaOf(widget.Parent) : 0;
}
