using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Draws the safe zone: a bright ring on the ground, and violet dusk over all the land outside it.</summary>
public class ZoneLook : Script
{
    public static readonly Color RingColor = Color.Parse("#FFB4F0");

    private static readonly Color s_duskColor = Color.Parse("#B98AE4").WithAlpha(0.56f);
    private static readonly Material s_hillDusk = MakeHidden();
    private static readonly Material s_hillRing = MakeHidden();

    private const int Steps = 128;
    private const float Height = 0.12f;
    private const float RingWidth = 0.2f;
    private const float DuskWidth = 170;

    // Made as large as they can get, because their bounds are measured once.
    private readonly Mesh _ring = FlatShapes.Ring(1, 2 * DuskWidth, Steps);
    private readonly Mesh _dusk = FlatShapes.Ring(1, 2 * DuskWidth, Steps);
    private SceneObject _zone = null!;
    private Func<Vector3> _center = null!;
    private Func<float> _radius = null!;
    private float _shownRadius = -1;

    /// <summary>It stands on an object of its own and ends with the zone.</summary>
    public static ZoneLook AddTo(SceneObject zone, Func<Vector3> center, Func<float> radius)
    {
        var root = new SceneObject($"{zone.Name} look");
        return root.Add<ZoneLook>(look =>
        {
            look._zone = zone;
            look._center = center;
            look._radius = radius;
            FlatShapes.AddTo(root, look._dusk, s_duskColor);
            FlatShapes.AddTo(new SceneObject("Ring", root), look._ring, RingColor).Order = 1;
        });
    }

    /// <summary>Lets the zone show on raised ground too, which lies above the flat meshes.</summary>
    /// <param name="holder">Gets the renderers.</param>
    /// <param name="tops">The upper sides of the ground, a little raised.</param>
    public static void AddHills(SceneObject holder, Mesh tops)
    {
        FlatShapes.AddTo(new SceneObject("Dusk", holder), tops, s_duskColor).Material = s_hillDusk;
        FlatShapes.AddTo(new SceneObject("Ring", holder), tops, RingColor).Material = s_hillRing;
    }

    protected override void OnLateFrame()
    {
        if (_zone == null)
        {
            Object.Destroy();
            return;
        }

        var center = _center() with { Y = Height };
        var radius = _radius();
        if (center == Position && radius == _shownRadius) return;

        Position = center;
        s_hillRing.SetVector("_Ring", new Vector4(center.X, center.Z, radius, radius + RingWidth));
        s_hillDusk.SetVector("_Ring", new Vector4(center.X, center.Z, radius + RingWidth, radius + DuskWidth));
        if (radius == _shownRadius) return;

        _shownRadius = radius;
        Stretch(_ring, radius, radius + RingWidth);
        Stretch(_dusk, radius + RingWidth, radius + DuskWidth);
    }

    // Until there is a zone, it is drawn nowhere.
    private static Material MakeHidden()
    {
        var glaze = FlatShapes.MakeGlaze();
        glaze.SetVector("_Ring", new Vector4(0, 0, float.MaxValue, float.MaxValue));
        return glaze;
    }

    private static void Stretch(Mesh ring, float inner, float outer)
    {
        for (var step = 0; step <= Steps; step++)
        {
            var way = FlatShapes.Towards(step * 360f / Steps);
            ring.Points[2 * step] = way * inner;
            ring.Points[2 * step + 1] = way * outer;
        }

        ring.ApplyShape();
    }
}
