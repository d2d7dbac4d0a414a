/*
 * Builds the clips of a person with nothing to do: a looping idle and three longer interludes,
 * which Moves.All collects through All. Idle and LookAround compute each frame from Breathe and
 * then plant the feet with Grounded. Stretch and Scratch only list key poses and leave the frames
 * between them, and the feet, to Standing. Pose methods change the pose they are called on, so
 * Breathe starts a new one for each frame.
 */
using static Quorrin.Art.People.Moves;
using static Quorrin.Art.People.Puppet;

namespace Quorrin.Art.People;

/// <summary>Standing about, and what people do when they have stood about for a while.</summary>
internal static class Idling
{
    public static IEnumerable<Clip> All() => [Idle(), LookAround(), Stretch(), Scratch()];

    /// <summary>Breathing, and a little weight from one leg to the other.</summary>
    private static Pose Breathe(float second)
    {
        // A breath takes 2 seconds and the sway below 4, so the 4-second idle loop holds two whole
        // breaths and one whole sway and closes without a jump. A new loop length should be a
        // multiple of 4.
        var breath = MathF.Sin(second * MathF.Tau / 2);
        var sway = MathF.Sin(second * MathF.Tau / 4);
        return new Pose(Body.Skeleton)
            .Move("Hips", 0.006f * sway, -0.005f + 0.003f * breath, 0)
            .Spine(1.2f * breath, 0, -1.2f * sway)
            .Head(-0.8f * breath, 2 * sway, 1.5f * sway)
            .Arm(1, 2 * breath, -32 + 1.5f * breath, 0, 9)
            .Arm(-1, 2 * breath, -32 + 1.5f * breath, 0, 9);
    }

    /// <summary>
    /// Must come after the hips have moved: the legs are bent to reach fixed points, and a later
    /// move of the hips would drag the feet along.
    /// </summary>
    private static Pose Grounded(Pose pose) => pose.Foot(1, 0.004f, 0).Foot(-1, 0.004f, 0);

    private static Clip Idle() => new Clip("idle", 4, second => Grounded(Breathe(second))).Loop()
        .Mark(1.3f, "blink").Mark(3.4f, "blink");

    /// <summary>Something flies by: the eyes follow it from side to side, then up.</summary>
    private static Clip LookAround()
    {
        (float Second, float Turn, float Nod)[] looks =
            [(0, 0, 0), (1, 0, 0), (1.8f, -38, 4), (3.6f, -42, 2), (4.6f, 34, -4), (6.6f, 40, -8), (7.6f, 10, -20), (9.6f, -12, -24),
            (10.8f, 0, 6), (12, 0, 4), (13.3f, 0, 0)];
        return new Clip("idle_look", 13.3f, second =>
        {
            // Picks the look that ends the current span; at second 0 the index is 0, and Max makes
            // it 1 so that there is a look before it. At 1.4, halfway from 1 to 1.8, the turn is
            // -19: the spine takes -6.65 of it and the head -12.35.
            var next = Math.Max(1, Array.FindIndex(looks, look => look.Second >= second));
            var before = looks[next - 1];
            var after = looks[next];
            var share = Vectors.SmoothStep(before.Second, after.Second, second);
            var turn = Vectors.Lerp(before.Turn, after.Turn, share);
            var nod = Vectors.Lerp(before.Nod, after.Nod, share);
            return Grounded(Breathe(second).Spine(0, turn * 0.35f).Head(nod, turn * 0.65f, -turn * 0.10f));
        }).Mark(1.9f, "blink").Mark(4.2f, "blink").Mark(7.2f, "blink").Mark(10.5f, "blink");
    }

    /// <summary>Both arms go up and back, on tiptoe for a moment, then they fall and swing out.</summary>
    private static Clip Stretch()
    {
        var up = new Pose(Body.Skeleton).Move("Hips", 0, 0.004f, 0.01f).Spine(-12).Head(-14).Arm(1, 12, 84, 20, 14).Arm(-1, 12, 84, 20, 14);
        var higher = new Pose(Body.Skeleton).Move("Hips", 0, 0.004f, 0.014f).Spine(-18, 6).Head(-20, 0, 8).Arm(1, 16, 92, 24, 4)
            .Arm(-1, 14, 88, 20, 26);
        var fall = new Pose(Body.Skeleton).Move("Hips", 0, -0.020f, 0).Spine(14).Head(12).Arm(1, 22, -24, 0, 16).Arm(-1, 22, -24, 0, 16);
        var twist = Stand().Spine(4, 26).Head(0, 14).Arm(1, 26, -10, 0, 30).Arm(-1, -18, -14, 0, 20);
        // Mirrors twist: the turns change sign and the two arms swap their values, so change both
        // poses together.
        var back = Stand().Spine(4, -26).Head(0, -14).Arm(1, -18, -14, 0, 20).Arm(-1, 26, -10, 0, 30);
        return Standing("idle_stretch", 10.55f, 0.02f, 0,
            (0, Stand()), (1.2f, Stand()), (2.4f, up), (3.4f, higher), (4.3f, higher), (5.0f, fall), (5.8f, Stand()),
            (6.7f, twist), (7.5f, back), (8.3f, twist), (9.2f, Stand()), (10.55f, Stand())).Mark(2.4f, "blink").Mark(5.2f, "blink");
    }

    /// <summary>Scratches the back of the head and wonders.</summary>
    private static Clip Scratch()
    {
        Pose At(float high, float aside) => new Pose(Body.Skeleton).Spine(2, -6).Head(8, 16, -9).Arm(-1, 0, -32, 0)
            .Wrist(1, new(0.235f + aside, 0.965f + high, -0.085f), new(1, 0.2f, 0.2f));
        // Three short strokes, each 0.035 up and 0.01 outwards, then the hand rests from 2.25 to
        // 3.0 because two equal keys follow each other.
        return Standing("idle_scratch", 4.4f, 0.01f, 0,
            (0, Stand()), (0.7f, At(0, 0)), (1.0f, At(0.035f, 0.01f)), (1.25f, At(0, 0)), (1.5f, At(0.035f, 0.01f)), (1.75f, At(0, 0)),
            (2.0f, At(0.035f, 0.01f)), (2.25f, At(0, 0)), (3.0f, At(0, 0)), (3.8f, Stand()), (4.4f, Stand())).Mark(0.6f, "blink")
            .Mark(3.1f, "blink");
    }
}
