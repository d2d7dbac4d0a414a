/*
 * Emits particles as its ParticleLook describes, lets a ParticlePool age and move them, and draws
 * them as one batch in the main scenery. Each late frame moves the living ones, adds those that
 * are due and then refreshes the batch, or removes it when none are left. Stopping only ends the
 * supply, whereas disabling the object clears particles and batch at once.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Makes particles: dust, splashes, smoke, sparks. It starts when its object becomes active and stays in the scene when it has ended.
/// </summary>
public sealed class ParticleEffect : Component
{
    /// <summary>
    /// Stands in for the eye when there is no main camera, so far off that particles near the scene
    /// keep their full size.
    /// </summary>
    private static readonly Vector3 s_faraway = new(0, 1e6f, 0);

    private readonly ParticlePool _swarm = new();
    private Batch? _batch;
    private float _untilNext, _playedSeconds;

    public ParticleLook Look { get; set; } = new();

    /// <summary>Begins by itself when the object becomes active.</summary>
    public bool StartsAlone { get; set; } = true;

    /// <summary>New particles come.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Begins anew; particles that are still there fly on.</summary>
    public void Play()
    {
        IsPlaying = true;
        _playedSeconds = 0;
        // At zero the first of the steady particles is due in the next frame, on top of the burst.
        _untilNext = 0;
        for (var i = 0; i < Look.Burst; i++) AddParticle();
    }

    /// <summary>No new particles; the ones that are there finish their way.</summary>
    public void Stop() => IsPlaying = false;

    protected internal override void OnEnable()
    {
        if (StartsAlone) Play();
    }

    protected internal override void OnDisable()
    {
        IsPlaying = false;
        _swarm.Clear();
        RemoveBatch();
    }

    protected internal override void OnLateFrame()
    {
        // Moving comes before adding, so that new particles are first shown at age 0 where they
        // began.
        _swarm.Move(Look, Time.Delta);
        if (IsPlaying) AddNew();

        if (_swarm.Count > 0) Show();
        else RemoveBatch();
    }

    private void AddNew()
    {
        _playedSeconds += Time.Delta;
        if (!Look.Loops && _playedSeconds > Look.Seconds) Stop();
        // The loop below needs a rate above 0: a negative one would step _untilNext further down
        // and never end.
        if (Look.PerSecond <= 0) return;

        // Makes up for long frames and carries the rest over. At 10 a second and a frame of 0.25
        // s, starting from 0, it adds at -0.25, -0.15 and -0.05 and leaves 0.05 s to wait.
        for (_untilNext -= Time.Delta; _untilNext <= 0; _untilNext += 1 / Look.PerSecond) AddParticle();
    }

    private void AddParticle()
    {
        var chance = Chance.Shared;
        var direction = Vector3.Lerp(Look.Direction.Normalized(), chance.OnSphere(), Look.Spread).Normalized();
        // Life is kept at 0.01 s or more because the pool divides by it when particles age.
        var particle = new Particle
        {
            Place = chance.InSphere() * Look.StartRadius,
            Speed = direction * chance.Range(Look.Speed.Least, Look.Speed.Most),
            Axis = Look.IsUpright ? Vector3.UnitY : chance.OnSphere(),
            LifeSeconds = MathF.Max(0.01f, chance.Range(Look.LifeSeconds.Least, Look.LifeSeconds.Most)),
            Size = chance.Range(Look.Size.Least, Look.Size.Most),
            Angle = chance.Range(0f, MathF.Tau),
            Spin = chance.Range(-Look.Spin, Look.Spin) * Angles.ToRadians,
        };
        // Place and speed go into world space once, at birth, so later moves of the effect don't
        // touch them. Otherwise they stay in the effect's space, and gravity pulls along its own y
        // axis.
        if (Look.StaysBehind)
        {
            particle.Place = Transform.ToWorldPoint(particle.Place);
            particle.Speed = Transform.ToWorldDirection(particle.Speed);
        }
        _swarm.Add(particle);
    }

    private void Show()
    {
        // Shape, material and layer are read only when a batch is made; changes to them show once
        // the old batch is gone.
        _batch ??= Scenery.Main.AddSwarm(Look.Shape, Look.Material ?? Material.Paint, Object.Layer);
        var world = Look.StaysBehind ? Matrix4x4.Identity : Transform.WorldMatrix;
        var camera = Cameras.Main;
        var eye = camera != null ? camera.Position : s_faraway;
        var alive = _swarm.Alive;
        _batch.Resize(alive.Length);
        for (var i = 0; i < alive.Length; i++)
        {
            ref readonly var particle = ref alive[i];
            var size = particle.Size * Look.SizeOverLife.At(particle.Age);
            // Distance counts in particle sizes: up to 6 nothing shows, at 10 it has half its
            // size, and from 14 on all of it.
            size *= Clearance(Vector3.Distance(Vector3.Transform(particle.Place, world), eye) / particle.Size);
            // Age runs from 0 to 1, so times LifeSeconds it gives the seconds lived, which Spin
            // needs.
            var turn = Quaternion.CreateFromAxisAngle(particle.Axis, particle.Angle + particle.Spin * particle.Age * particle.LifeSeconds);
            var color = Look.Colors.At(particle.Age);
            _batch.SetTint(i, new Vector4(color.ToLinear(), color.A));
            _batch.Place(i,
                Matrix4x4.CreateScale(size) * Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(particle.Place) * world);
        }
    }

    // Close to the camera it shrinks away, or the smoke of a chimney would cover half the picture.
    private static float Clearance(float distanceInSizes) => Math.Clamp((distanceInSizes - 6) / 8, 0, 1);

    /// <summary>
    /// Forgetting the batch lets the next Show ask for a new one, and makes a second call do
    /// nothing.
    /// </summary>
    private void RemoveBatch()
    {
        if (_batch != null) Scenery.Main.RemoveSwarm(_batch);
        _batch = null;
    }
}
