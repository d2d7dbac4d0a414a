using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>The numbers are in scene files.</summary>
public enum LightKind { Spot = 0, Directional = 1, Point = 2, Area = 3, Disc = 4 }

/// <summary>
/// A lamp, or the sun: the first directional light of a scene. Lamps of all kinds shine to all sides.
/// They glow by night alone, as the hour's light tells.
/// </summary>
public sealed class Light : Component, ITransformListener
{
    private static readonly List<Light> s_suns = Statics.List<Light>();

    private Lamp? _lamp;

    public LightKind Kind
    {
        get;
        set
        {
            if (field == value) return;

            // While a tree is composed its hooks are still to come.
            var isOn = IsOn;
            if (isOn) OnDisable();
            field = value;
            if (isOn) OnEnable();
        }
    } = LightKind.Point;

    public Color Color
    {
        get;
        set
        {
            field = value;
            HasOwnColor = true;
            Update();
        }
    } = Color.FromLinear(new Vector3(1f, 0.64f, 0.30f));

    public float Strength
    {
        get;
        set
        {
            field = value;
            Update();
        }
    } = 2.6f;

    /// <summary>Where a lamp's light ends, in metres.</summary>
    public float Range
    {
        get;
        set
        {
            field = value;
            Update();
        }
    } = 7.5f;

    /// <summary>The sun stands where the hour puts it; off, it shines along its object's z axis.</summary>
    public bool FollowsHour
    {
        get;
        set
        {
            field = value;
            Update();
        }
    } = true;

    /// <summary>The sun keeps the colour of the hour until somebody gives it another one.</summary>
    public bool HasOwnColor { get; private set; }

    public bool IsSun => Kind == LightKind.Directional;

    void ITransformListener.TransformChanged() => Update();

    protected internal override void OnEnable()
    {
        Transform.Listen(this);
        if (IsSun) s_suns.Add(this);
        else _lamp = Scenery.Main.AddLamp(Position, Range, default);
        Update();
    }

    protected internal override void OnDisable()
    {
        Transform.StopListening(this);
        if (_lamp != null) Scenery.Main.Remove(_lamp);
        _lamp = null;
        if (!s_suns.Remove(this)) return;

        Scenery.Main.Air.ClearSun();
        if (s_suns.Count > 0) s_suns[0].Update();
    }

    private void Update()
    {
        if (s_suns.Count > 0 && ReferenceEquals(s_suns[0], this)) UpdateSun(Scenery.Main.Air);
        if (_lamp == null) return;

        _lamp.Place = Position;
        _lamp.Radius = Range;
        _lamp.Light = Color.ToLinear() * Strength;
    }

    private void UpdateSun(Atmosphere air)
    {
        if (HasOwnColor) air.SunLight = Color.ToLinear() * Strength;
        if (!FollowsHour) air.SunDirection = -Transform.Forward;
    }
}
