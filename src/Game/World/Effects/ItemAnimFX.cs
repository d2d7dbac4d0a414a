using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>On something that is worn: shows an effect while its wearer plays one movement, as water from a can.</summary>
public class ItemAnimFX : Script
{
    public string anim = "";
    public SceneObject fx = null!;

    private PlayerCharacter? _wearer;

    protected override void OnFirstFrame()
    {
        fx.SetActive(false);
        _wearer = Get<EquipItem>()!.GetCharacter() as PlayerCharacter;
        if (_wearer != null) _wearer.onTriggerAnim.Add(this, OnAnim);
    }

    // Of another player one only sees the movement.
    protected override void OnFrame()
    {
        if (_wearer != null && !_wearer.Enabled && _wearer.Animation.IsAlive(out var moves)) fx.SetActive(moves.IsPlaying(anim));
    }

    public void OnAnim(string played, float duration)
    {
        if (played != anim) return;

        fx.SetActive(true);
        Delay(duration, () => fx.SetActive(false));
    }
}
