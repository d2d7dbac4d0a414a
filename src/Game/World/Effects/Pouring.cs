using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Water that runs from the can in a player's hand while they stand and pour.</summary>
public class Pouring : Script
{
    // The can is tipped a moment after the movement has begun.
    private const float FromSeconds = 0.3f;
    private const float ToSeconds = 1.5f;

    private static readonly ParticleLook s_water = new()
    {
        Loops = true,
        PerSecond = 90,
        LifeSeconds = (0.35f, 0.45f),
        Size = (0.04f, 0.07f),
        Speed = (1.2f, 1.7f),
        Direction = Vector3.UnitZ,
        Spread = 0.2f,
        StartRadius = 0.03f,
        Gravity = 7,
        Colors = new([(0, Color.Parse("D8F4FF")), (1, Color.Parse("6CC4F2"))]),
    };

    private PlayerCharacter _player = null!;
    private ParticleEffect _water = null!;
    private float _seconds;

    public static void Begin(PlayerCharacter player) => SceneObject.Compose(() =>
    {
        var pouring = new SceneObject("Pouring", player.Object).Add<Pouring>();
        pouring.Transform.LocalPosition = new Vector3(0.1f, 0.58f, 0.55f);
        pouring._player = player;
        pouring._water = pouring.Object.Add<ParticleEffect>();
        pouring._water.Look = s_water;
        pouring._water.StartsAlone = false;
        pouring.Object.Destroy(ToSeconds + s_water.LifeSeconds.Most);
    });

    protected override void OnFrame()
    {
        _seconds += Time.Delta;
        if (_player.IsMoving() || _seconds > ToSeconds)
        {
            _water.Stop();
            Enabled = false;
        }
        else if (_seconds > FromSeconds && !_water.IsPlaying)
        {
            _water.Play();
            TheAudio.SFX("plant", GameSounds.Get("pour"));
        }
    }
}
