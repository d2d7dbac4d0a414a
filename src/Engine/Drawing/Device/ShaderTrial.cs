using System.Numerics;
using Quorrin.Engine.Pictures;

namespace Quorrin.Engine.Drawing;

/// <summary>A small picture of one piece, drawn only so that its shaders are compiled.</summary>
internal sealed class ShaderTrial(Scenery scenery, Quality quality, Viewpoint view, int width, int height)
{
    // Drivers have shaders of their own for pictures whose sides are powers of two.
    private const int Part = 8;

    private Mesh? _fading;

    /// <summary>Of everything that a camera may see by some light, what is seen most first.</summary>
    public static IEnumerable<ShaderTrial> All(
        GraphicsDevice device, Quality quality, Viewpoint view, int width, int height, Daylight light, Material[] special)
    {
        foreach (var (mesh, material) in Looks(device).Concat(special.Select(static material => (MakeTriangle(), material))))
        {
            var scenery = new Scenery();
            scenery.Air.Set(light);
            scenery.AddLamp(view.Focus, 1, Vector3.One);
            scenery.Add(new Water(MakeTriangle(), new ShoreMap(0, 0, 1.5f, 1), 0));   // one side as for the island
            var settings = new PieceSettings { Layer = BitOperations.TrailingZeroCount(view.LayerMask) };
            scenery.Add(mesh, material, Matrix4x4.CreateTranslation(view.Focus), settings);
            yield return new ShaderTrial(scenery, quality, view, width / Part, height / Part)
            {
                _fading = mesh.FarMesh == null ? null : mesh,
            };
        }
    }

    public void Draw(GraphicsDevice device)
    {
        using var target = new RenderTarget(width, height, "Shader trial");
        device.Draw(scenery, quality, view, 0, target);
        if (_fading == null) return;

        // Seen as its far model before, it is now on the way between both.
        _fading.FarFrom = float.PositiveInfinity;
        device.Draw(scenery, quality, view with { FadeStep = 0.5f }, 0, target);
    }

    /// <summary>Each way in which a material and its mesh can be drawn.</summary>
    private static IEnumerable<(Mesh, Material)> Looks(GraphicsDevice device)
    {
        yield return (MakeFading(sway: 255), Material.Paint);
        yield return (MakeFading(sway: 0), Material.Paint);
        yield return (MakeSkinned(), Material.Paint);
        yield return (MakeTriangle(), Material.Paint.Veil);
        foreach (var kind in (MaterialKind[])[MaterialKind.Picture, MaterialKind.Surface])
            foreach (var mode in (BlendMode[])[BlendMode.Fade, BlendMode.Opaque])
            {
                yield return (MakeTriangle(), MakeMaterial(kind, mode));
                yield return (MakeTriangle(), MakeMaterial(kind, mode, new Texture(new Picture(60, 20))));
            }
        yield return (MakeTriangle(), Material.Outline);
        yield return (MakeTriangle(), Material.Silhouette);
    }

    private static Material MakeMaterial(MaterialKind kind, BlendMode mode, Texture? texture = null)
    {
        var material = new Material("Trial", kind) { MainTexture = texture };
        material.SetBlendMode(mode);
        return material;
    }

    private static Mesh MakeTriangle(uint sway = 0) => new()
    {
        Points = [Vector3.Zero, Vector3.UnitY, Vector3.UnitX],
        Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
        TextureSpots = [Vector2.Zero, Vector2.UnitY, Vector2.UnitX],
        Surfaces = [sway << 16, sway << 16, sway << 16],
        Indices = [0, 1, 2],
        Footprint = new Quorrin.Maths.Bounds(Vector3.Zero, Vector3.One),
    };

    private static Mesh MakeFading(uint sway)
    {
        var mesh = MakeTriangle(sway);
        mesh.FarMesh = MakeTriangle(sway);
        mesh.FarFrom = 0;
        return mesh;
    }

    private static Mesh MakeSkinned()
    {
        var mesh = MakeTriangle();
        mesh.Skin = new Skin
        {
            BoneNames = ["Root"],
            BindPoses = [Matrix4x4.Identity],
            Bones = [0, 0, 0],
            Weights = [Vector4.UnitX, Vector4.UnitX, Vector4.UnitX],
        };
        return new SkinnedPose(mesh, static matrices => matrices.Fill(Matrix4x4.Identity)).Near;
    }
}
