using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// On the following camera: trees and houses become see-through while they hide the player or a thing of use beside them, and while they
/// stand right in front of the lens. Islanders who pass there are not drawn; players always are.
/// </summary>
[HookOrder(10)]
public class TransparentBehindFX : Script
{
    public float opacity = 0.5f;

    /// <summary>Only what is nearer to the player fades.</summary>
    public float distance = 5f;

    public float fade_seconds = 0.2f;

    /// <summary>Whatever is nearer to the lens would fill the picture.</summary>
    public float lens_room = 1.8f;

    /// <summary>What the camera has turned to. It stays whole, with all that it belongs to.</summary>
    public SceneObject? shown;

    /// <summary>Seconds between two looks.</summary>
    public float refresh_rate = 0.25f;

    // A thing stays faded a little longer, or a row of crowns would flicker.
    private const float LingerSeconds = 0.3f;

    // Crowns and eaves reach so far beyond the colliders by which their things are found, and into the picture before the lens.
    private const float Overhang = 3.5f;

    // So many hidden spots of the body are too many. A tree that the player stands at may hide a few more.
    private const int HiddenSpots = 2, HiddenSpotsBeside = 6;

    // Metres from the player towards the lens: nearer than this the player stands at a tree, and farther back it is behind them.
    private const float BesideTree = 0.3f, BehindTree = -0.5f;

    // From within so many times its width, a crown covers a good part of the picture.
    private const float WidthsToLens = 1.5f;

    // One that reaches so near to the middle, in metres, covers what the player looks at, and does so from farther away.
    private const float NearMiddle = 0.3f, WidthsInMiddle = 2.5f;

    // In a forest several crowns fade at once. Each tints what is behind it, so they take only this share of the usual opacity.
    private const float CrownShare = 0.5f;

    // Whoever is so near to the player belongs to the picture: an awning must not hide their faces either.
    private const float CompanyReach = 3f;

    // A share of the way from the lens. Beyond it, trees belong to what the player looks at.
    private const float BeforeTheView = 0.5f;

    // A share of the picture's height. Whose feet are so low in it, behind the item bar, fills the rest of the edge with a head.
    private const float LowerEdge = 0.1f;

    // Nobody finds a fire behind a crown. Of berries and branches there are so many that a forest would never come to rest.
    private const float ThingReach = 4f;
    private const float Towering = 0.8f;

    // Hat, head, chest and both arms, to the right and up. A post across the middle hides two of them, and so does an awning.
    private static readonly Vector2[] s_bodySpots =
    [
        new(0, 1.4f), new(-0.15f, 1.3f), new(0.15f, 1.3f), new(0, 1f),
        new(-0.15f, 0.7f), new(0.15f, 0.7f), new(-0.3f, 1f), new(0.3f, 1f),
    ];

    private static readonly Vector2[] s_faceSpots = [new(-0.12f, 1.15f), new(0.12f, 1.15f), new(0, 1.3f)];

    // The keeper stays when a stall fades, with what they wear.
    private static readonly Predicate<Renderer> s_isPerson = static part => part.Object.GetAbove<AvatarFace>() != null;

    private static readonly List<FadedObject> s_faded = Statics.List<FadedObject>();

    private readonly List<Collider> _near = [];

    // Of the thing that LookAt measures just now. Once it has gone on, they may be destroyed.
    private readonly List<Renderer> _parts = [];
    private readonly List<Selectable> _things = [];
    private readonly List<CharacterOptimization> _people = [];
    private double _nextLook;

    public static List<TransparentBehindFX> GetAll() => Find.All<TransparentBehindFX>(inactiveToo: true);

    /// <summary>What a press on this object can mean behind it.</summary>
    public static SeenBehind FindSeenBehind(SceneObject thing)
    {
        for (var at = thing; at != null && s_faded.Count > 0; at = at.Parent)
            if (FindFaded(at) is { Behind: not SeenBehind.Nothing } faded) return faded.Behind;
        return SeenBehind.Nothing;
    }

    protected override void OnLateFrame()
    {
        var player = PlayerCharacter.GetFirst();
        if (player != null && Time.UnscaledNow >= _nextLook) LookAt(player);

        for (var i = s_faded.Count - 1; i >= 0; i--)
        {
            var faded = s_faded[i];
            var goal = Time.UnscaledNow < faded.Until ? faded.Goal : 1f;
            faded.Show(Vectors.MoveToward(faded.Opacity, goal, Time.UnscaledDelta / fade_seconds));
            if (faded.Opacity >= 1 && goal >= 1) s_faded.RemoveAt(i);
        }
    }

    protected override void OnDisable()
    {
        foreach (var faded in s_faded) faded.Show(1);
        s_faded.Clear();
    }

    private void LookAt(PlayerCharacter player)
    {
        _nextLook = Time.UnscaledNow + refresh_rate;
        var feet = player.Position;
        var worked = player.GetAutoAttackTarget();
        FindThings(feet);
        if (worked != null && worked.Get<Selectable>().IsAlive(out var goal) && !_things.Contains(goal)) _things.Add(goal);

        var way = Position - feet;
        var halfSize = new Vector3(_things.Count > 0 ? ThingReach : 0, MathF.Abs(way.Y), way.Flat().Length()) / 2 + new Vector3(Overhang);
        Physics.OverlapBox(feet + way / 2, halfSize, Angles.FromEuler(0, Transform.Euler.Y, 0), _near, 1 << Layers.Structure);

        foreach (var collider in _near)
        {
            // The player wants to see the tree that they are felling.
            if (worked != null && collider.Object == worked.Object || IsShown(collider.Object)) continue;
            // A ghost has an opacity of its own, which would be lost.
            if (Buildable.IsGhost(collider)) continue;
            if (Vector3.Distance(collider.Position, feet) >= distance) continue;

            FindParts(collider.Object);
            var isTree = collider.Object.Has<Destructible>();
            var inFront = isTree ? Vector3.Dot(collider.Position - feet, way.Flat().Normalized()) : float.PositiveInfinity;

            // From inside or right behind, even faint walls would lie as bands over the whole picture.
            var shown = FillsThePicture() ? 0 : isTree ? opacity * CrownShare : opacity;

            // What a player has built is there to be used, and can be walked around. A friend behind a stall keeps nobody from buying.
            var isBuilt = collider.Object.Has<Construction>();
            var behind = isBuilt ? SeenBehind.Nothing : isTree ? SeenBehind.Ground : SeenBehind.Everything;
            if (HidesPlayer(feet, inFront)) Fade(collider.Object, shown, behind);
            else if (inFront >= BesideTree && IsCrownBeforeLens(collider, way.Length())) Fade(collider.Object, 0, SeenBehind.Everything);
            else if (isTree && !isBuilt && HidesThing(collider.Object)) Fade(collider.Object, shown, SeenBehind.Things);
            else if (!isTree && HidesCompany(player)) Fade(collider.Object, shown, SeenBehind.Nothing);
        }

        FadeFolkAtLens();
    }

    // In photos everybody may pose there.
    private void FadeFolkAtLens()
    {
        if (!Get<TheCamera>().IsAlive(out var follow) || !follow.Enabled) return;

        Find.All(_people);
        foreach (var person in _people)
        {
            if (person.Object.Layer != Layers.Folk) continue;

            var feet = follow.GetCam()!.ToViewport(person.Position);
            if (feet.Y < LowerEdge && feet.Z > 0) Fade(person.Object, 0, SeenBehind.Everything);
        }
    }

    private void FindParts(SceneObject thing)
    {
        _parts.Clear();
        thing.GetAllBelow(_parts);
        _parts.RemoveAll(s_isPerson);
    }

    // A crown over the hat of somebody at the trunk is no reason to fade it, only the skirt of a fir is.
    private bool HidesPlayer(Vector3 feet, float inFront)
    {
        if (inFront < BehindTree) return false;
        if (inFront < BesideTree) return _parts.CountHidden(Transform, feet, s_bodySpots) >= HiddenSpotsBeside;
        return IsAtLens() || _parts.CountHidden(Transform, feet, s_bodySpots) >= HiddenSpots;
    }

    private bool HidesCompany(PlayerCharacter player)
    {
        foreach (var other in PlayerCharacter.GetAll())
            if (other != player && Vector3.Distance(other.Position, player.Position) < CompanyReach
                && _parts.CountHidden(Transform, other.Position, s_faceSpots) >= HiddenSpots) return true;
        return false;
    }

    private void Fade(SceneObject thing, float shown, SeenBehind behind)
    {
        var faded = FindFaded(thing);
        if (faded == null)
        {
            var parts = thing.GetAllBelow<Renderer>(inactiveToo: true);
            if (thing.Layer != Layers.Folk) parts.RemoveAll(s_isPerson);
            faded = new FadedObject(thing, parts);
            s_faded.Add(faded);
        }

        faded.Goal = shown;
        faded.Behind = shown == 0 && behind != SeenBehind.Nothing ? SeenBehind.Everything : behind;
        faded.Until = Time.UnscaledNow + Time.UnscaledDelta + LingerSeconds;
    }

    // Fires, pots, chests and the like, but nothing that grows.
    private void FindThings(Vector3 feet)
    {
        _things.Clear();
        foreach (var thing in Selectable.GetAllActive())
            if (thing.Object.Layer == Layers.Structure && Vector3.Distance(thing.Position, feet) < ThingReach
                && thing.CanAutoInteract() && !thing.Object.Has<Spawnable>()) _things.Add(thing);
    }

    private bool HidesThing(SceneObject tree)
    {
        var top = float.NegativeInfinity;
        foreach (var part in _parts) top = MathF.Max(top, part.Bounds.Max.Y);
        foreach (var thing in _things)
            if (thing.Object != tree && IsHidden(thing, top)) return true;

        return false;
    }

    // One chest does not fade for the next: only what towers above a thing hides it for good.
    private bool IsHidden(Selectable thing, float top)
    {
        if (!thing.Get<Collider>().IsAlive(out var body) || top < body.Bounds.Max.Y + Towering) return false;

        var middle = body.Bounds.Center;
        var aside = Transform.Right * (MathF.Min(body.Bounds.Extents.X, body.Bounds.Extents.Z) * 0.7f);
        return _parts.AreBetween(Position, middle)
            || _parts.AreBetween(Position, middle - aside) || _parts.AreBetween(Position, middle + aside);
    }

    private bool IsShown(SceneObject thing)
    {
        for (var at = shown; at != null; at = at.Parent)
            if (at == thing) return true;
        return false;
    }

    private bool IsAtLens()
    {
        foreach (var part in _parts)
            if (part.Bounds.Max.Y > Position.Y - lens_room / 2
                && Vector3.Distance(part.Bounds.ClosestPoint(Position), Position) < lens_room) return true;

        return false;
    }

    // Houses stay: they are landmarks, and the player walks round them.
    private bool IsCrownBeforeLens(Collider collider, float playerDistance)
    {
        if (collider.GetAbove<RemoveTree>() == null) return false;

        foreach (var part in _parts)
        {
            var width = MathF.Max(part.Bounds.Size.X, part.Bounds.Size.Z);
            var aside = MathF.Abs(Vector3.Dot(part.Bounds.Center - Position, Transform.Right)) - width / 2;
            var widths = aside < NearMiddle ? WidthsInMiddle : WidthsToLens;
            var reach = MathF.Min(width * widths, playerDistance * BeforeTheView);
            if (Vector3.Distance(part.Bounds.ClosestPoint(Position), Position) < reach) return true;
        }

        return false;
    }

    // It is nearer to the lens than it is wide.
    private bool FillsThePicture()
    {
        foreach (var part in _parts)
            if (Vector3.Distance(part.Bounds.ClosestPoint(Position), Position) < MathF.Max(part.Bounds.Size.X, part.Bounds.Size.Z))
                return true;
        return false;
    }

    private static FadedObject? FindFaded(SceneObject thing)
    {
        foreach (var faded in s_faded)
            if (faded.Thing == thing) return faded;

        return null;
    }

    private sealed class FadedObject(SceneObject thing, List<Renderer> parts)
    {
        public double Until;
        public float Goal;
        public SeenBehind Behind;

        public SceneObject Thing => thing;
        public float Opacity { get; private set; } = 1f;

        // In every frame: a room is part of its house as well, which may just be showing itself again.
        public void Show(float opacity)
        {
            Opacity = opacity;
            parts.SetOpacity(opacity);
        }
    }
}
