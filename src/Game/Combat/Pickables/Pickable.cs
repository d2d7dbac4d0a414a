using Quorrin.Engine;

namespace Combat;

/// <summary>Something that a fighter takes by touching its trigger.</summary>
public abstract class Pickable : Script
{
    public bool DisablesCollider;
    public bool DisablesModel;
    public bool DisablesObject = true;
    public float DisableDelay;
    public SceneObject? Model;

    /// <summary>Another object that is switched off by the pick.</summary>
    public SceneObject? TargetToDisable;

    public float TargetDisableDelay;
    public FeedbackList? PickedFeedback;

    /// <summary>Raised before the picker gets anything.</summary>
    public Signal Taken { get; } = new();

    /// <summary>What touched it last.</summary>
    protected SceneObject? Toucher { get; set; }

    protected Fighter? TouchingFighter => Toucher != null ? Toucher.Get<Fighter>() : null;

    protected override void OnTriggerBegin(Collider other)
    {
        Toucher = other.Object;
        PickItem(Toucher);
    }

    public virtual bool CheckIfPickable() => TouchingFighter != null && !TouchingFighter.IsDead;

    public void PickItem(SceneObject picker)
    {
        if (Match.RunsRules && Object.IsActive && CheckIfPickable()) PickItemWithoutCheckingIfPickable(picker);
    }

    /// <summary>Without a picker it only looks taken, as on a client.</summary>
    public virtual void PickItemWithoutCheckingIfPickable(SceneObject? picker)
    {
        PickedFeedback?.Play(Position);
        EventBus.Raise(new PickEvent(this, picker));
        Taken.Raise();
        Pick(picker);
        if (DisablesCollider) Get<Collider>()!.Enabled = false;
        if (DisablesModel && Model != null) Model.SetActive(false);
        if (TargetToDisable != null) SwitchOff(TargetToDisable, TargetDisableDelay);
        if (DisablesObject) SwitchOff(Object, DisableDelay);
    }

    /// <summary>Gives the picker what this is.</summary>
    protected abstract void Pick(SceneObject? picker);

    private void SwitchOff(SceneObject target, float seconds)
    {
        if (seconds == 0) target.SetActive(false);
        else Delay(seconds, () => target.SetActive(false));
    }
}
