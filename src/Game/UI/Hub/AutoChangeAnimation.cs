using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Game;

/// <summary>Lets a figure do something by itself now and then, such as the avatar that waves in the hub.</summary>
public class AutoChangeAnimation : Script
{
    public Animator? animator;
    public string[] trigger_name = [];

    /// <summary>Seconds until the next one.</summary>
    public float time = 0.5f;

    /// <summary>Draws each pause anew, between the two bounds.</summary>
    public bool auto_time;

    public float auto_min_time = 2f, auto_max_time = 15f;

    /// <summary>What it does first of all, as soon as the picture can be seen.</summary>
    public string? greeting;

    private const float GreetingPause = 0.6f;

    private double _oldTime;

    protected override void OnCreate()
    {
        if (animator == null) animator = GetBelow<Animator>();
    }

    protected override void OnFirstFrame() => BeginPause();

    protected override void OnFrame()
    {
        if (greeting != null)
        {
            Greet(greeting);
            return;
        }

        if (Time.Now - _oldTime < time) return;

        if (animator != null && trigger_name.Length > 0) animator.SetTrigger(Chance.Shared.Pick(trigger_name));
        BeginPause();
    }

    private void Greet(string gesture)
    {
        if (Cameras.IsCovered) _oldTime = Time.Now;
        if (Time.Now - _oldTime < GreetingPause) return;

        greeting = null;
        if (animator != null) animator.SetTrigger(gesture);
        BeginPause();
    }

    private void BeginPause()
    {
        _oldTime = Time.Now;
        if (auto_time) time = Chance.Shared.Range(auto_min_time, auto_max_time);
    }
}
