/*
 * Builds the garden page: two lawns, six treasures in a circle, a ring that sweeps over them, and
 * a fountain with buttons to show and hide it. Ring and treasures meet through trigger colliders:
 * the ring carries CullingRing, each treasure's spot a CullingObject. Everything hangs below the
 * one object that Add returns, so the gallery can remove the page by destroying that.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>
/// A page of the gallery for scenery that the island has no use for: lawns made at run time, and things that show and bob only while a
/// ring, carried round by a butterfly, touches them.
/// </summary>
public static class GalleryGarden
{
    private const float Radius = 3.2f;

    private static readonly string[] s_treasures = ["star", "heart", "diamond", "gift", "ruby", "coins"];

    public static SceneObject Add()
    {
        var garden = new SceneObject("Garden");
        SceneObject.Compose(() =>
        {
            AddLawns(garden);
            // Six treasures stand 60 degrees apart.
            for (var i = 0; i < s_treasures.Length; i++)
                AddTreasure(garden, s_treasures[i], i * 360f / s_treasures.Length);

            AddRing(garden);
            AddFountain(garden);
            var eye = new SceneObject("Camera", garden) { Position = new Vector3(1.5f, 5, -10) }.Add<Camera>();
            eye.Transform.LookAt(new Vector3(1.5f, 0.5f, 0));
        });
        FrameRate.Add(garden);
        return garden;
    }

    private static void AddLawns(SceneObject garden)
    {
        AddLawn(garden, 0, "8ABF63").Add<GrassMesh>(meadow =>
        {
            meadow.width = 300;
            meadow.height = 300;
            meadow.spacing = 20;
        });
        // Lies 0.02 above the meadow, as two surfaces at one height would flicker through each
        // other. Its radius of 4.2 leaves a rim of 1 outside the treasures.
        AddLawn(garden, 0.02f, "A8D077").Add<GrassCircle>(bed =>
        {
            bed.radius = Radius + 1;
            bed.precision = 48;
        });
    }

    /// <summary>
    /// Sets no mesh: the caller adds GrassMesh or GrassCircle with the measures of the lawn.
    /// </summary>
    private static SceneObject AddLawn(SceneObject garden, float height, string color)
    {
        var lawn = new SceneObject("Lawn", garden) { Position = Vector3.UnitY * height };
        lawn.Add<MeshRenderer>().Tint = Color.Parse(color);
        return lawn;
    }

    private static void AddTreasure(SceneObject garden, string model, float degrees)
    {
        var place = Vector3.Transform(Vector3.UnitZ * Radius, Angles.FromEuler(0, degrees, 0));
        // The spot holds the collider and stays where it is; only the model below it is scaled and
        // bobs. Were they one object, the movement would carry the collider along.
        var spot = new SceneObject(model, garden) { Position = place + Vector3.UnitY * 0.2f };
        spot.Add<SphereCollider>().IsTrigger = true;
        spot.Add<CullingObject>();

        var treasure = GameModels.Get(model)!.AddTo(spot);
        treasure.Transform.LocalScale = new Vector3(3);
        treasure.Add<TweenMovement>().offsetTo = Vector3.UnitY * 0.6f;
    }

    private static void AddRing(SceneObject garden)
    {
        // The arm turns at the garden's centre and swings the ring round at its end. The pace is
        // linear, so the step from 360 back to 0 can't be seen.
        var arm = new SceneObject("Arm", garden);
        Tween.Count(0, 360, 14, degrees => arm.Rotation = Angles.FromEuler(0, degrees, 0), arm).With(Easing.Linear).Loop();

        var ring = new SceneObject("Ring", arm) { Layer = Layers.CullingRing, Position = new Vector3(0, 1.6f, Radius) };
        ring.Add<SphereCollider>(reach =>
        {
            // The reach of 4.2 covers more than one treasure. The ring hangs 1.4 above them, so
            // when it is right over one, the neighbours, 3.2 to the side, are about 3.5 away and
            // touched as well; the next ones are about 5.7 away.
            reach.Radius = Radius + 1;
            reach.IsTrigger = true;
        });
        ring.Add<CullingRing>();

        var butterfly = GameModels.Get("butterfly_blue")!.AddTo(ring);
        // A quarter turn about the axis of the arm points the model's z axis along the ring's
        // path.
        butterfly.Transform.SetLocalPose(Vector3.Zero, Angles.FromEuler(0, 90, 0));
        butterfly.Transform.LocalScale = new Vector3(4);
        Ornaments.Add(butterfly);
    }

    private static void AddFountain(SceneObject garden)
    {
        var fountain = GameModels.Get("fountain")!.AddTo(garden);
        Ornaments.Add(fountain);
        fountain.Add<UniqueID>().unique_id = "gallery_fountain";
        var state = fountain.Add<HideShowObject>();

        // The canvas is a child of the garden, so the buttons go when the page does.
        var buttons = new SceneObject("Buttons", garden).Add<Canvas>().AddRow(12).At(Spot.BottomLeft, 32, 32);
        buttons.AddButton("Show the fountain", state.Show);
        buttons.AddButton("Hide it", state.Hide);
    }
}
