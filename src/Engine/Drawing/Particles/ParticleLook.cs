using System.Numerics;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>How the particles of an effect look and fly. Effects of one kind share it.</summary>
public sealed class ParticleLook
{
    /// <summary>One metre across; see <see cref="ParticleShapes"/>.</summary>
    public Mesh Shape { get; init; } = ParticleShapes.Ball;

    /// <summary>Null for a lit, painted surface; a see-through one when the colours have alpha.</summary>
    public Material? Material { get; init; }

    /// <summary>How many fly off at once when the effect starts.</summary>
    public int Burst { get; init; }

    /// <summary>How many follow in a second.</summary>
    public float PerSecond { get; init; }

    /// <summary>How long new ones come; ignored by loops.</summary>
    public float Seconds { get; init; } = 1f;

    public bool Loops { get; init; }

    /// <summary>Shortest and longest life of a particle.</summary>
    public (float Least, float Most) LifeSeconds { get; init; } = (0.6f, 1f);

    public (float Least, float Most) Size { get; init; } = (0.08f, 0.14f);
    public (float Least, float Most) Speed { get; init; } = (0.5f, 1f);

    /// <summary>In the effect's own space.</summary>
    public Vector3 Direction { get; init; } = Vector3.UnitY;

    /// <summary>0 sends all the same way, 1 to all sides.</summary>
    public float Spread { get; init; } = 0.3f;

    /// <summary>New particles begin in a ball of this radius.</summary>
    public float StartRadius { get; init; } = 0.05f;

    /// <summary>Metres a second gained downwards each second; below 0 they rise.</summary>
    public float Gravity { get; init; }

    /// <summary>The part of the speed that the air takes each second.</summary>
    public float Drag { get; init; }

    /// <summary>Degrees a second, in any direction.</summary>
    public float Spin { get; init; }

    /// <summary>Particles turn about their upright axis alone.</summary>
    public bool IsUpright { get; init; }

    /// <summary>Size over the life of a particle, from 0 to 1.</summary>
    public Curve SizeOverLife { get; init; } = new(new CurveKey(0, 0.4f, 3), new CurveKey(0.3f, 1), new CurveKey(1, 0, -2));

    public Gradient Colors { get; init; } = new([(0, Color.White)]);

    /// <summary>Particles stay where they are in the world while the effect moves on; off, they move with it.</summary>
    public bool StaysBehind { get; init; } = true;
}
