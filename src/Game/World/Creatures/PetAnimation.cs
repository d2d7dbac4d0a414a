using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Keeps a pet busy while it waits beside its player in a menu.</summary>
public class PetAnimation : Script
{
    public string[] trigger_name = [];

    /// <summary>Seconds between two gestures.</summary>
    public float time = 0.5f;

    /// <summary>Picks them anew each time, between the next two.</summary>
    public bool auto_time;

    public float auto_min_time = 2f, auto_max_time = 15f;

    private Pet? _pet;
    private float _oldTime;

    protected override void OnCreate() => _pet = Get<Pet>();
    protected override void OnFirstFrame() => StartWaiting();

    protected override void OnFrame()
    {
        if (_pet == null || !TheGameplay.Get().isMenuScene)
        {
            Enabled = false;
            return;
        }

        if (_pet.GetState() != PetState.Idle || Time.Now - _oldTime < time) return;

        StartWaiting();
        if (trigger_name.Length > 0) Get<CreatureLook>()!.Play(Chance.Shared.Pick(trigger_name));
    }

    private void StartWaiting()
    {
        _oldTime = (float)Time.Now;
        if (auto_time) time = Chance.Shared.Range(auto_min_time, auto_max_time);
    }
}
