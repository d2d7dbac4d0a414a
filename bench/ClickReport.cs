using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.Bench;

/// <summary>One random pixel: what the picture shows there, and what a click takes.</summary>
internal sealed class ClickTrial
{
    /// <summary>What is thin or small may be taken so many pixels beside its picture.</summary>
    public const int Margin = 4;

    /// <summary>So small things, in metres across, have always been easier to hit than their picture.</summary>
    public const int SmallMargin = 16;
    private const float Small = 0.8f;

    // The edges of two pictures are never quite the same.
    private const int Blur = 1;

    // Metres, for water only in height, since one swims deeper than one stands. And a share of the way from the lens: far ground is seen at
    // a slant, and a blade of grass hides much of it.
    private const float FloorTolerance = 0.5f, FarFloorTolerance = 0.05f;

    // Metres between a bed and what grows in it.
    private const float SameBed = 0.4f;

    // Metres from the avatar. What is seen there through a faded tree may be meant.
    private const float NearGround = 12;

    private readonly ClickWorld _world;
    private readonly int _x, _y;
    private readonly Shown? _solid, _faded;
    private readonly Selectable? _taken;
    private readonly Vector3 _floor;

    public ClickTrial(ClickWorld world, Chance chance)
    {
        _world = world;
        do
        {
            _x = chance.Range(0, world.Solid.Width);
            _y = chance.Range(0, world.Solid.Height);
            _taken = world.Point(_x, _y);
        }
        while (world.Mouse.IsMouseOverUI() || (world.Solid[_x, _y] == null && world.Faded[_x, _y] == null));

        _solid = world.Solid[_x, _y];
        _faded = IsFadedInFront ? world.Faded[_x, _y] : null;

        // Only a click looks for ground so far away that it sleeps.
        world.Mouse.ClickAtPointer();
        _floor = world.Mouse.GetPointingPos();

        // The pictures are drawn anew at the next place.
        Shown = NameOf(_faded ?? _solid);
        Group = GroupOf(_faded ?? _solid);
        Taken = _taken != null ? _taken.Name : IsOtherFloor() ? "ground elsewhere" : "ground";
        IsExact = _taken == null ? IsGroundRight() : Takes(_faded, _solid);
        IsRight = IsExact || (_taken != null && IsSeenNearby(Margin));
        IsForgiven = IsRight || (_taken != null && IsSmall(_taken) && IsSeenNearby(SmallMargin));
    }

    public string Shown { get; }
    public string Group { get; }
    public string Taken { get; }

    /// <summary>Without the margin.</summary>
    public bool IsExact { get; }
    public bool IsRight { get; }

    /// <summary>With the larger margin of small things.</summary>
    public bool IsForgiven { get; }

    private bool IsFadedInFront => _world.Faded[_x, _y] != null
        && (_world.Solid[_x, _y] == null
            || Vector3.Distance(_world.Lens.Position, _world.Faded.PlaceAt(_x, _y))
            < Vector3.Distance(_world.Lens.Position, _world.Solid.PlaceAt(_x, _y)));

    private bool IsGroundRight()
    {
        if (IsClickable(_faded) && !IsNear(_world.Solid.PlaceAt(_x, _y))) return false;
        if (IsStoppedByHouse()) return true;
        if (!IsClickable(_solid)) return !IsOtherFloor();

        // Its edge.
        for (var dx = -Blur; dx <= Blur; dx++)
            for (var dy = -Blur; dy <= Blur; dy++)
                if (_world.Solid[_x + dx, _y + dy] is { } beside && !IsClickable(beside)) return true;
        return false;
    }

    // A house that fades for a friend's face still stops clicks, one that hides the avatar does not.
    private bool IsStoppedByHouse() => _faded is { Thing: null }
        && Vector3.Distance(_world.Faded.PlaceAt(_x, _y), _floor) < Vector3.Distance(_world.Solid.PlaceAt(_x, _y), _floor);

    private bool Takes(Shown? faded, Shown? solid)
    {
        if (faded == null) return IsPartOf(solid, _taken!);

        // Things of use are meant through a faded tree, and so is what else is near.
        var isBehindMeant = !IsClickable(faded) || _taken!.CanAutoInteract() || IsNear(_taken.Position);
        if (IsPartOf(solid, _taken!)) return isBehindMeant;

        return IsPartOf(faded, _taken!) && !(IsClickable(solid) && solid!.Thing!.CanAutoInteract());
    }

    // The keeper belongs to the stall, the door to the house and the bed to its crop.
    private static bool IsPartOf(Shown? shown, Selectable taken) => shown != null
        && (shown.Thing == taken
            || (shown.Thing == null && shown.Placed != null && shown.Placed == taken.GetAbove<MapObjectControl>())
            || (shown.Thing != null && shown.Thing.Object.Has<Soil>() && taken.Object.Has<Plant>()
                && Vector3.Distance(shown.Thing.Position, taken.Position) < SameBed));

    private static bool IsSmall(Selectable thing)
    {
        var box = Bounds.Empty;
        foreach (var part in thing.Object.GetAllBelow<Renderer>()) box = box.With(part.Bounds);
        return MathF.Min(box.Size.Y, MathF.Max(box.Size.X, box.Size.Z)) < Small;
    }

    private bool IsSeenNearby(int margin)
    {
        for (var dx = -margin; dx <= margin; dx++)
            for (var dy = -margin; dy <= margin; dy++)
                if (dx * dx + dy * dy <= margin * margin && IsPartOf(_world.Solid[_x + dx, _y + dy], _taken!)) return true;
        return false;
    }

    /// <summary>The avatar would not walk to the ground that is seen.</summary>
    private bool IsOtherFloor()
    {
        var seen = _world.Solid.PlaceAt(_x, _y);
        if (_solid is { IsWater: true }) return MathF.Abs(seen.Y - _floor.Y) > FloorTolerance;
        if (_solid is not { IsGround: true }) return false;

        var tolerance = MathF.Max(FloorTolerance, FarFloorTolerance * Vector3.Distance(seen, _world.Lens.Position));
        return Vector3.Distance(seen, _floor) > tolerance;
    }

    private bool IsNear(Vector3 place) => Vector3.Distance(place, _world.Player.Position) < NearGround;

    private static bool IsClickable(Shown? shown) => shown?.Thing != null && shown.Thing.CanBeClicked();

    private static string NameOf(Shown? shown) => shown == null ? "sky" : shown.Name;

    private static string GroupOf(Shown? shown) =>
        shown is { IsGround: true } ? "ground"
        : shown is { IsWater: true } ? "water"
        : shown?.Thing is not { } thing ? "houses and decoration"
        : !thing.CanBeClicked() ? "things that sleep or cannot be clicked"
        : thing.Get<Spawnable>() is { data: { } resource } ? $"resources: {resource.stuff}"
        : thing.Object.Has<Plant>() ? "plants"
        : thing.Object.Has<Soil>() ? "beds"
        : thing.Object.Has<Character>() ? "animals"
        : thing.Object.Has<PlayerCharacter>() ? "people"
        : thing.Object.Has<Item>() ? "items"
        : thing.Object.Has<ItemProvider>() ? "sources"
        : "constructions and the like";
}

/// <summary>Counts the trials by what was shown.</summary>
internal sealed class ClickReport
{
    private const int WorstKinds = 25;

    private readonly List<ClickTrial> _trials = [];

    public void Add(ClickTrial trial) => _trials.Add(trial);

    public void Print(TextWriter output, Figures figures)
    {
        output.WriteLine($"{_trials.Count} clicks. Right with a margin of {ClickTrial.Margin} pixels, and without, by what was shown:");
        foreach (var group in _trials.GroupBy(trial => trial.Group).OrderBy(group => group.Key, StringComparer.Ordinal))
        {
            var share = Share(group, trial => trial.IsRight);
            output.WriteLine($"  {group.Key,-42} {group.Count(),5} clicks {share,6:0.0} % {Share(group, trial => trial.IsExact),6:0.0} %");
        }

        output.WriteLine("The worst kinds, and what was taken in their place:");
        var missed = _trials.Where(trial => !trial.IsRight).GroupBy(trial => trial.Shown);
        foreach (var kind in missed.OrderByDescending(kind => kind.Count()).ThenBy(kind => kind.Key).Take(WorstKinds))
        {
            var taken = kind.CountBy(trial => trial.Taken).OrderByDescending(pair => pair.Value).ThenBy(pair => pair.Key);
            output.WriteLine($"  {kind.Key,-24} {kind.Count(),4}: {string.Join(", ", taken.Select(pair => $"{pair.Value} {pair.Key}"))}");
        }

        figures.AddAtLeast("clicks that take what the picture shows", Share(_trials, trial => trial.IsForgiven), "of 100", aim: 99);
        var narrow = $"the same with {ClickTrial.Margin} pixels around what is small or thin, in place of {ClickTrial.SmallMargin}";
        figures.Add(narrow, Share(_trials, trial => trial.IsRight), "of 100");
        figures.Add("the same without a margin", Share(_trials, trial => trial.IsExact), "of 100");
    }

    private static double Share(IEnumerable<ClickTrial> trials, Func<ClickTrial, bool> isCounted) =>
        trials.Average(trial => isCounted(trial) ? 100.0 : 0);
}
