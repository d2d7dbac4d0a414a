using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>On something that is worn: shows an effect while its wearer plays one movement, as water from a can.</summary>
public class ItemAnimFX : Script
{
    public string anim = "";
    public SceneObject fx = null!;

    protected override void OnFirstFrame()
    {
        fx.SetActive(false);
        var wearer = Get<EquipItem>()!.GetCharacter() as PlayerCharacter;
        if (wearer != null) wearer.onTriggerAnim.Add(this, OnAnim);
    }

    public void OnAnim(string played, float duration)
    {
        if (played != anim) return;

        fx.SetActive(true);
        Delay(duration, () => fx.SetActive(false));
    }
}
