using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Plays the sparks, swooshes and sounds of a battle from pools. What the camera cannot see costs nothing.</summary>
public class BattleEffects : Script
{
    private const float ViewRadius = 19;
    private const int CopiesOfEach = 5;
    private const int Voices = 10;

    private static readonly string[] s_channels = [.. Enumerable.Range(0, Voices).Select(voice => $"battle {voice}")];
    private static BattleEffects? s_instance;
    private static long s_focusFrame = -1;
    private static Vector3? s_focus;

    private readonly Dictionary<BattleEffect, Queue<EffectCopy>> _pools = [];
    private readonly Dictionary<BattleEffect, Sound?> _sounds = [];
    private int _nextVoice;

    /// <summary>Fills the pools and reads the sounds. A scene calls it while it loads, so that no fight has to.</summary>
    public static void Prepare()
    {
        if (s_instance != null) return;

        s_instance = new SceneObject("Battle effects").Add<BattleEffects>();
        foreach (var effect in Enum.GetValues<BattleEffect>())
        {
            var recipe = EffectRecipe.Of(effect);
            s_instance._sounds[effect] = GameSounds.Get(recipe.Sound);
            s_instance._pools[effect] = new(Enumerable.Range(0, CopiesOfEach).Select(_ => EffectCopy.AddTo(s_instance.Object, recipe)));
        }
    }

    /// <param name="effect">What happened.</param>
    /// <param name="position">Its height does not count.</param>
    /// <param name="direction">Where a blow or dash goes.</param>
    /// <param name="size">Metres that a swing, thrust or wave reaches.</param>
    public static void Play(BattleEffect effect, Vector3 position, Vector3 direction = default, float size = 1)
    {
        if (!IsInView(position)) return;

        Prepare();
        s_instance!.Take(effect).Play(position with { Y = EffectRecipe.Of(effect).Height }, direction, size);
        s_instance.Sound(effect, position);
    }

    /// <summary>False without a camera.</summary>
    public static bool IsInView(Vector3 position) => DistanceFromFocus(position) < ViewRadius;

    private static float DistanceFromFocus(Vector3 position)
    {
        if (s_focusFrame != Time.FrameCount)
        {
            var camera = Cameras.Main;
            s_focusFrame = Time.FrameCount;
            s_focus = camera == null ? null : camera.Position - BattleArena.CameraOffset;
        }

        return s_focus is { } focus ? (position - focus).Flat().Length() : float.PositiveInfinity;
    }

    /// <summary>The copy that has played longest.</summary>
    private EffectCopy Take(BattleEffect effect)
    {
        var copy = _pools[effect].Dequeue();
        _pools[effect].Enqueue(copy);
        return copy;
    }

    private void Sound(BattleEffect effect, Vector3 position)
    {
        var nearness = 1 - DistanceFromFocus(position) / ViewRadius;
        _nextVoice = (_nextVoice + 1) % Voices;
        TheAudio.SFX(s_channels[_nextVoice], _sounds[effect], nearness * nearness);
    }
}

public enum BattleEffect
{
    Swing, Thrust, BowShot, Cast, Hit, ShieldHit, ZoneHit, Dash, Shockwave, Whirl, Blast,
    Heal, Shield, Orb, TakeWeapon, OpenBox, LevelUp, Death, Vanish,
}
