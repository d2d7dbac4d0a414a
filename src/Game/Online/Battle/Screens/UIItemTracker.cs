using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>A label over a fighter. It vanishes at their death.</summary>
public abstract class UIItemTracker : Script
{
    /// <summary>Canvas units above the fighter's feet.</summary>
    public float offsetY;

    protected CustomHealth characterHealth = null!;

    private Widget _frame = null!;

    public virtual void SetCharacterToTrack(SceneObject characterToTrack)
    {
        _frame = Get<Widget>()!;
        characterHealth = characterToTrack.Get<CustomHealth>()!;
        EventBus.Listen<LifeEvent>(this, OnLifeEvent);
    }

    public bool IsNotTheCharacterBeingTracked(Health affectedHealth) => affectedHealth != characterHealth;

    /// <summary>False when the fighter is gone.</summary>
    public bool TryReposition()
    {
        if (characterHealth == null) return false;

        if (Object.IsActive) WorldLabel.Place(_frame, characterHealth.Position, offsetY);
        return true;
    }

    private void OnLifeEvent(LifeEvent life)
    {
        if (life.Type == LifeEventType.Death && !IsNotTheCharacterBeingTracked(life.AffectedHealth)) Object.SetActive(false);
    }
}
