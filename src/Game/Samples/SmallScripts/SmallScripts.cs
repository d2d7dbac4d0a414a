/*
 * Builds a demo scene wholly from code. Build adds the surroundings, the garden, the ball and the
 * glass cubes, then a camera that orbits an empty middle object. The screen comes last, because
 * its switches act on the ball and on the first cube's material. Show gives the ball, the cubes
 * and the shields their mesh and material.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>
/// A lawn with one of each of the small scripts: snow on a garden, a ball to drive, glass in every blend mode, a carousel.
/// </summary>
[Scene("Small Scripts")]
public class SmallScripts : Scene
{
    private const float LawnRadius = 9;

    private static readonly Template s_shield = new("Sample shield", shield =>
    {
        var material = new Material("Shield") { Color = Palette.Shield.WithAlpha(0.45f) };
        material.SetNumber("_Glossiness", 0.8f);
        StandardShaderUtils.ChangeTransparency(material, transparent: true);
        // Rounding by half the size leaves no flat part, so this box is a sphere of radius 1.1.
        Show(shield, Shapes.Box(new Vector3(2.2f), 1.1f), material);
    });

    protected override void Build()
    {
        Outdoors.Add(hour: 11);
        AddSnowyGarden();
        var ball = AddBall();
        var glass = AddBlendModes();

        var camera = Add<Camera>("Camera");
        camera.IsMain = true;
        camera.FieldOfView = 40;
        camera.LensShift = new Vector2(0, -0.1f);
        camera.Object.Add<CameraOrbit>(orbit =>
        {
            orbit.target = Add("Middle").Transform;
            orbit.xRot = -22;
            orbit.yRot = 160;
            orbit.distance = 15;
        });

        SmallScriptsScreen.Add(ball, glass);
    }

    private static void AddSnowyGarden()
    {
        var garden = Add("Garden");
        Put(garden, "studio_lawn", 0, 0);
        Put(garden, "fountain", 0, 3.5f).Add<CapsuleCollider>().Radius = 1.3f;
        for (var i = 0; i < 18; i++)
        {
            // Eighteen plants stand 20 degrees apart. The first is a fir at (0, 9), the second a
            // bush at about (3.1, 8.5).
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 18);
            var plant = Put(garden, i % 3 == 0 ? "fir" : i % 3 == 1 ? "bush" : "rose_bush", sin * LawnRadius, cos * LawnRadius);
            // The same angle in degrees, so each plant is turned along with its place on the
            // circle.
            plant.Rotation = Angles.FromEuler(0, i * 20, 0);
            // Neighbours stand about 3.1 apart, less than the width of 3.4.
            plant.Add<BoxCollider>().Size = new Vector3(3.4f, 4, 1);
        }

        // All renderers share one copy, so a single number changes the snow on all of them, and
        // the common paint keeps its own. Add plants before this, or they miss the copy.
        var snowy = Material.Paint.Copy();
        foreach (var renderer in garden.GetAllBelow<Renderer>()) renderer.Material = snowy;
        garden.Add<DemoSnow>().materials = [snowy];
    }

    private static SceneObject Put(SceneObject garden, string model, float x, float z)
    {
        var copy = GameModels.Get(model)!.AddTo(garden);
        copy.Position = new Vector3(x, 0, z);
        return copy;
    }

    private static SceneObject AddBall()
    {
        var ball = Add("Ball");
        ball.Position = new Vector3(0, 0.5f, -2.5f);
        Show(ball, Shapes.Box(Vector3.One, 0.5f), new Material("Ball") { Color = Palette.Health });
        ball.Add<SphereCollider>();
        // PlayerControl sets the whole velocity at each physics step, with zero for its height.
        ball.Add<Body>().UsesGravity = false;
        ball.Add<PlayerControl>().movementSpeed = 4;
        ball.Add<SpawnShield>(shield =>
        {
            shield.shieldVFX = s_shield;
            shield.shieldOffset = Vector3.UnitY * 0.2f;
        });
        return ball;
    }

    /// <summary>Gives the material of the first cube, which the screen can make opaque.</summary>
    private static Material AddBlendModes() => Array.ConvertAll(Enum.GetValues<StandardShaderUtils.BlendMode>(), mode =>
    {
        var material = new Material($"{mode}") { Color = Palette.Experience.WithAlpha(0.55f) };
        // Both numbers must be set before the setup call, which derives the blending from them.
        material.SetNumber("_Surface", (int)StandardShaderUtils.SurfaceType.Transparent);
        material.SetNumber("_Blend", (int)mode);
        StandardShaderUtils.SetupMaterialBlendMode(material);

        var cube = Add($"{mode}");
        // Subtracting 1.5 centres the four modes: x is -3.45, -1.15, 1.15 and 3.45.
        cube.Position = new Vector3(((int)mode - 1.5f) * 2.3f, 0.7f, 0);
        Show(cube, Shapes.Box(new Vector3(1.3f), 0.2f), material);
        AddName(cube);
        // Enum values come sorted, so the element taken at the end is the material of Alpha, mode
        // 0.
        return material;
    })[0];

    private static void AddName(SceneObject cube)
    {
        var name = Add<WorldText>("Name", cube);
        // The cube reaches 0.65 above its middle, so the name hangs 0.4 over its top.
        name.Transform.LocalPosition = Vector3.UnitY * 1.05f;
        name.LineHeight = 0.4f;
        name.Text = cube.Name;
        name.Tint = Palette.Ink;
        name.Object.Add<Billboard>();
    }

    private static void Show(SceneObject shown, Mesh mesh, Material material) => shown.Add<MeshRenderer>(renderer =>
    {
        renderer.Mesh = mesh;
        renderer.Material = material;
    });
}
