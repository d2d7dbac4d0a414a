/*
 * Turns the measures of a bird into a skeleton, ties meshes to its bones and makes its clips. The
 * BirdRig constructor builds the Skeleton from TwoLegs; OnBody, On and OnBothSides then weigh
 * meshes by it, and OnFoot and InTheAir return clips whose functions pose the same bones by name.
 * Unlike AnimalMoves it solves no foot positions: legs are turned and moved directly. A looping
 * clip has to end as it began, so its waves make whole turns.
 */
namespace Quorrin.Art.Animals;

/// <summary>Where the joints of a bird are, in metres of height and forward.</summary>
internal sealed record TwoLegs
{
    public required (float Y, float Z) Body { get; init; }
    public required (float Y, float Z) Neck { get; init; }
    public required (float Y, float Z) Head { get; init; }
    public required (float Y, float Z) Tail { get; init; }

    /// <summary>The right shoulder; the left one mirrors it.</summary>
    public required Vector3 Wing { get; init; }

    public required float LegX { get; init; }
    /// <summary>
    /// Height of the joint where a leg turns. It also serves as the leg's length, by which steps,
    /// hops and the pace are scaled.
    /// </summary>
    public required float LegTop { get; init; }
}

/// <summary>The bones of a bird, and how it moves. A bigger one takes its time.</summary>
internal sealed class BirdRig
{
    private readonly TwoLegs _body;

    public Skeleton Skeleton { get; }

    /// <summary>
    /// The legs hang from Root and not from Hips, so the trunk can bob and bow without dragging the
    /// feet along. A clip that wants the legs to follow has to move them itself or move Root.
    /// </summary>
    public BirdRig(TwoLegs body)
    {
        _body = body;
        Skeleton = new Skeleton()
            .Add("Hips", "Root", 0, body.Body.Y, body.Body.Z)
            .Add("Neck", "Hips", 0, body.Neck.Y, body.Neck.Z)
            .Add("Head", "Neck", 0, body.Head.Y, body.Head.Z)
            .Add("Tail", "Hips", 0, body.Tail.Y, body.Tail.Z)
            .AddPair("Wing", "Hips", body.Wing.X, body.Wing.Y, body.Wing.Z)
            .AddPair("Leg", "Root", body.LegX, body.LegTop, 0);
    }

    /// <summary>The trunk follows the hips and, in front towards the head, the neck.</summary>
    public Mesh OnBody(Mesh mesh)
    {
        var hips = BoneWeights.Only(Skeleton["Hips"]);
        var neck = BoneWeights.Only(Skeleton["Neck"]);
        // Both ramps take their width from this height, so the head has to lie above the neck.
        var soft = _body.Head.Y - _body.Neck.Y;
        // The product gives the neck only what is both high and in front; a high point on the back
        // stays with the hips. With the neck at height 0.3 and the head at 0.4, a point at 0.34
        // that is far enough forward is shared half and half.
        return mesh.Weigh(p => BoneWeights.Between(hips, neck,
            Vectors.SmoothStep(_body.Neck.Y - soft * 0.2f, _body.Head.Y, p.Y) * Vectors.SmoothStep(_body.Neck.Z - soft, _body.Neck.Z,
                p.Z)));
    }

    public Mesh On(string bone, Mesh mesh) => mesh.Follow(Skeleton[bone]);

    /// <summary>A right wing or leg on both sides.</summary>
    public Mesh OnBothSides(string bone, Mesh right) => On($"{bone}.R", right.Copy()).Add(On($"{bone}.L", right.Mirror()));

    private static float Wave(float share, float times = 1, float shift = 0) => MathF.Sin((share * times + shift) * MathF.Tau);

    /// <summary>Birds move their heads in jerks: still for a moment, then somewhere else at once.</summary>
    private static float Jerk(float share, params float[] places)
    {
        // Each place gets an equal part of the time, still for 82 percent of it and moving for the
        // rest. With 0, 38 and four more, share 0.15 gives at = 0.9, which is 42 percent of the
        // way to 38, about 16 degrees. The modulo leads the last place back to the first. Needs at
        // least one place and a share not below 0.
        var at = share * places.Length;
        var (from, to) = (places[(int)at % places.Length], places[((int)at + 1) % places.Length]);
        return Vectors.Lerp(from, to, Vectors.SmoothStep(0.82f, 1, at - MathF.Floor(at)));
    }

    /// <summary>
    /// The names are those that AnimalMoves.For gives, so birds and four-legged animals answer to
    /// the same ones. A run is a walk with a wider swing and a faster pace.
    /// </summary>
    public IEnumerable<Clip> OnFoot() =>
        [Idle(), Walk("walk", 26, 1), Walk("run", 40, 1.7f), Flutter(), Eat(), Sleep(), Attack(), Damaged(), Death(), Petted(), Dig()];

    private Clip Idle() => new Clip("idle", 4, second =>
    {
        var share = second / 4;
        // Turn, tilt and tail each list six places, so their jerks fall at the same moments.
        return new Pose(Skeleton).Turn("Hips", Wave(share, 2), 0, 0)
            .Turn("Head", 3 * Wave(share, 4), Jerk(share, 0, 38, 20, -34, -34, 8), Jerk(share, 0, 0, 12, 0, -10, 0))
            .Turn("Tail", Jerk(share, 0, 0, 9, 0, -4, 0), 0, 0);
    }).Loop();

    /// <summary>The head stays behind for a moment and then catches up with the body.</summary>
    private Clip Walk(string name, float swing, float pace)
    {
        // Grows with the root of the leg's length: at 0.13 a walking cycle takes 0.62 seconds, at
        // 0.52 twice as long.
        var seconds = 0.62f * MathF.Sqrt(_body.LegTop / 0.13f) / pace;
        // The ground that a foot covers as its leg swings from one end to the other: 2 * sin(26°)
        // * 0.13 = 0.114.
        var step = 2 * MathF.Sin(swing * Angles.ToRadians) * _body.LegTop;
        // A cycle holds two steps, so Travel gets 2 * 0.114 / 0.62, about 0.37 a second, for that
        // walk. The marks are where the right foot and then the left one lands.
        return new Clip(name, seconds, second =>
        {
            var share = second / seconds;
            var nod = Wave(share, 2);
            // Head and neck pitch by opposite amounts, so the head slides to and fro but stays
            // level.
            var pose = new Pose(Skeleton).Move("Hips", 0, _body.LegTop * 0.06f * Wave(share, 2, 0.2f), 0)
                .Turn("Hips", 0, 0, 5 * Wave(share))
                .Turn("Neck", 12 * nod, 0, -3 * Wave(share)).Turn("Head", -12 * nod, 0, 0).Turn("Tail", 4 * nod, 6 * Wave(share), 0);
            // The lift is above zero only in the half cycle when the leg swings forward; in the
            // other half the foot stays down and goes back. The left leg does the same half a
            // cycle later.
            foreach (var (leg, shift) in new[] { ("Leg.R", 0f), ("Leg.L", 0.5f) })
                pose.Turn(leg, -swing * Wave(share, 1, shift + 0.25f), 0, 0)
                    .Move(leg, 0, MathF.Max(0, Wave(share, 1, shift + 0.5f)) * _body.LegTop * 0.28f, 0);
            return pose;
        }).Loop().Travel(2 * step / seconds).Mark(0, "step").Mark(seconds / 2, "step");
    }

    /// <summary>Three pecks and a look around.</summary>
    private Clip Eat() => new Clip("eat", 2.4f, second =>
    {
        var down = Vectors.SmoothStep(0, 0.25f, second) * Vectors.SmoothStep(1.75f, 1.5f, second);
        // Only the upper half of each wave counts, two a second. down ends the pecking at 1.75
        // seconds, which leaves 0.65 with the head up.
        var peck = MathF.Max(0, Wave(second / 0.5f)) * down;
        return new Pose(Skeleton).Turn("Hips", 32 * down + 6 * peck, 0, 0).Turn("Neck", 44 * down + 14 * peck, 0, 0)
            .Turn("Head", -4 * down, 0, 0).Turn("Tail", 8 * down, 0, 0);
    }).Loop();

    /// <summary>Sits down on its legs and pulls in its head.</summary>
    private Clip Sleep() => new Clip("sleep", 3, second =>
    {
        var breath = Wave(second / 3);
        var pose = new Pose(Skeleton).Move("Hips", 0, -_body.LegTop * (0.62f - 0.03f * breath), 0).Turn("Neck", 10, 0, 0)
            .Turn("Head", 12 + 2 * breath, 24, 6);
        // The legs do not follow the hips, so they are lowered by the same 0.62 and folded by 80
        // degrees.
        foreach (var leg in new[] { "Leg.R", "Leg.L" }) pose.Move(leg, 0, -_body.LegTop * 0.62f, 0).Turn(leg, 80, 0, 0);
        return pose;
    }).Loop();

    /// <summary>From 0 up to 1 and down again.</summary>
    private static float Swell(float second, float begins, float peaks, float ends) =>
        Vectors.SmoothStep(begins, peaks, second) * Vectors.SmoothStep(ends, peaks, second);

    /// <summary>
    /// Starts a new pose, so it comes first in a chain. The wings mirror each other and need
    /// opposite signs.
    /// </summary>
    private Pose Spread(float degrees) => new Pose(Skeleton).Turn("Wing.R", 0, 0, degrees).Turn("Wing.L", 0, 0, -degrees);

    /// <summary>Too fast for its legs: long flapping hops, which stand in for a gallop.</summary>
    private Clip Flutter() => new Clip("gallop", 0.4f, second =>
    {
        var share = second / 0.4f;
        // Half a sine, so each cycle is one hop that begins and ends on the ground, with two beats
        // of the wings from 20 to 90 degrees. Hop and speed are the same for every size.
        var air = MathF.Sin(share * MathF.PI);
        return Spread(55 + 35 * Wave(share, 2)).Move("Root", 0, 0.16f * air, 0).Turn("Hips", 14, 0, 0).Turn("Head", -12, 0, 0)
            .Turn("Leg.R", 45 * Wave(share), 0, 0).Turn("Leg.L", 45 * Wave(share), 0, 0);
    }).Loop().Travel(3);

    private Clip Attack() => new Clip("attack", 0.8f, second =>
    {
        var back = Swell(second, 0, 0.24f, 0.38f);
        var peck = Swell(second, 0.26f, 0.4f, 0.75f);
        // The larger of the two keeps the wings out while one movement passes into the other: at
        // 0.32 seconds both are near 0.39, and the wings still stand at 28 degrees. peck is full
        // at 0.4, where the "hit" mark is.
        return Spread(70 * MathF.Max(back, peck)).Move("Root", 0, 0, _body.LegTop * peck).Turn("Hips", 30 * peck - 16 * back, 0, 0)
            .Turn("Neck", 36 * peck - 20 * back, 0, 0).Turn("Head", -30 * peck, 0, 0);
    }).Mark(0.4f, "hit");

    private Clip Damaged() => new("damaged", 0.4f, second =>
    {
        // Multiplies everything, the eight wing beats a second as well, so the bird is back at
        // rest when the clip ends.
        var fright = Swell(second, 0, 0.1f, 0.4f);
        return Spread((60 + 25 * Wave(second, 8)) * fright).Move("Root", 0, _body.LegTop * 0.7f * fright, 0)
            .Turn("Hips", -18 * fright, 0, 0).Turn("Neck", -16 * fright, 0, 0);
    });

    /// <summary>Keels over on its side.</summary>
    private Clip Death() => new("death", 0.8f, second =>
    {
        // Squared to speed up while falling; it lands at 0.5 seconds, then rolls back to 80
        // degrees at 0.6 and settles at 90.
        var fall = MathF.Pow(Vectors.InverseLerp(0.1f, 0.5f, second), 2);
        // Root rises by the shoulder's distance from the middle, so that the bird lies on its side
        // and not in the ground.
        return Spread(70 * Swell(second, 0, 0.15f, 0.55f)).Move("Root", _body.Body.Y * fall, _body.Wing.X * fall, 0)
            .Turn("Root", 0, 0, 90 * fall - 10 * Swell(second, 0.5f, 0.6f, 0.75f)).Turn("Neck", 24 * fall, 0, 0)
            .Turn("Leg.R", -30 * fall, 0, 0);
    });

    /// <summary>Wriggles and flaps with joy.</summary>
    private Clip Petted() => new("petted", 2, second =>
    {
        // Fades each swing in and out, so none of them needs to finish a whole wave in the 2
        // seconds.
        var joy = Vectors.SmoothStep(0, 0.25f, second) * Vectors.SmoothStep(2, 1.7f, second);
        return Spread((35 + 25 * Wave(second, 4)) * joy).Turn("Hips", -10 * joy, 0, 8 * Wave(second, 2) * joy)
            .Turn("Head", -14 * joy, 0, 16 * Wave(second) * joy).Turn("Tail", 0, 26 * Wave(second, 5) * joy, 0);
    });

    /// <summary>Scratches the ground with one foot after the other.</summary>
    private Clip Dig() => new("dig", 1.2f, second =>
    {
        var down = Vectors.SmoothStep(0, 0.15f, second) * Vectors.SmoothStep(1.2f, 1, second);
        // One wave serves both legs: above zero it turns the right one, below zero the left one,
        // so they never scratch together. At 0.25 seconds it is -1 and the left leg is turned by
        // 50 degrees.
        var scratch = Wave(second, 3) * down;
        return new Pose(Skeleton).Turn("Hips", 22 * down, 0, 6 * scratch).Turn("Neck", 20 * down, 0, 0)
            .Turn("Leg.R", 50 * MathF.Max(0, scratch), 0, 0).Turn("Leg.L", 50 * MathF.Max(0, -scratch), 0, 0);
    });

    /// <summary>Beats its wings; a glide holds them out.</summary>
    public IEnumerable<Clip> InTheAir(float beatSeconds) =>
    [
        new Clip("fly", beatSeconds, second => new Pose(Skeleton).Move("Hips", 0, -0.03f * Wave(second / beatSeconds, 1, 0.1f), 0)
            .Turn("Wing.R", 0, 0, 6 + 40 * Wave(second / beatSeconds)).Turn("Wing.L", 0, 0, -6 - 40 * Wave(second / beatSeconds))).Loop(),
        new Clip("glide", 3, second => new Pose(Skeleton).Turn("Hips", 0, 0, 5 * Wave(second / 3))
            .Turn("Wing.R", 0, 0, 10 + 2 * Wave(second / 3, 2)).Turn("Wing.L", 0, 0, -10 - 2 * Wave(second / 3, 2))).Loop(),
    ];
}
