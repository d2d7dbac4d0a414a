using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>The particles that are alive, in arrays that keep their size. Dead ones are replaced by the last one.</summary>
internal sealed class ParticlePool
{
    private Particle[] _particles = new Particle[16];

    public int Count { get; private set; }
    public ReadOnlySpan<Particle> Alive => _particles.AsSpan(0, Count);

    public void Add(in Particle particle)
    {
        if (Count == _particles.Length) Array.Resize(ref _particles, Count * 2);
        _particles[Count++] = particle;
    }

    public void Clear() => Count = 0;

    public void Move(ParticleLook look, float seconds)
    {
        var kept = MathF.Exp(-look.Drag * seconds);
        var fall = new Vector3(0, -look.Gravity * seconds, 0);
        for (var i = 0; i < Count; i++)
        {
            ref var particle = ref _particles[i];
            particle.Age += seconds / particle.LifeSeconds;
            if (particle.Age >= 1)
            {
                particle = _particles[--Count];
                i--;
                continue;
            }
            particle.Speed = particle.Speed * kept + fall;
            particle.Place += particle.Speed * seconds;
        }
    }
}

/// <summary>One of many small things that fly off and vanish.</summary>
internal struct Particle
{
    public Vector3 Place, Speed, Axis;
    public float LifeSeconds, Size, Angle, Spin;

    /// <summary>From 0 to 1.</summary>
    public float Age;
}
