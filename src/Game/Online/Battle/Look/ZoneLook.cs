using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Draws the safe zone: a bright ring on the ground, and violet dusk over all the land outside it.</summary>
public class ZoneLook : Script
{
    public static readonly Color RingColor = Color.Parse("#FFB4F0");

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
            FlatShapes.AddTo(root, look._dusk, Color.Parse("#B98AE4").WithAlpha(0.56f));
            FlatShapes.AddTo(new SceneObject("Ring", root), look._ring, RingColor).Order = 1;
        });
    }

    protected override void OnLateFrame()
    {
        if (_zone == null)
        {
            Object.Destroy();
            return;
        }

        var center = _center() with { Y = Height };
        if (center != Position) Position = center;

        var radius = _radius();
        if (radius == _shownRadius) return;

        _shownRadius = radius;
        Stretch(_ring, radius, radius + RingWidth);
        Stretch(_dusk, radius + RingWidth, radius + DuskWidth);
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
