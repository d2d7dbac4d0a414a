using KorvelEngine.Multiplayer;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>Loot that a fighter has to stand on for a moment, while a bar fills.</summary>
public abstract class CustomPickableItem : Pickable
{
    /// <summary>In seconds.</summary>
    public float duration = 1;

    public UIPanelPickableBarPairType KeyPickableBar;

    private UIPanelPickableBar? _progressBar;
    private SceneObject? _picker;
    private float _currentTime;

    public bool isPicking => _picker != null;

    /// <summary>Somebody may begin to pick it up.</summary>
    public bool isPickable => !isPicking && Object.IsActive;

    protected override void OnTriggerBegin(Collider other) => StartTrigger(other);

    protected override void OnTriggerStay(Collider other)
    {
        StartTrigger(other);
        if (other.Object != _picker) return;

        if (_currentTime < duration)
        {
            _currentTime += Time.Step;
            if (_progressBar != null) _progressBar.bar.SetValue((int)MathF.Round(_currentTime * 100));
            return;
        }

        // On a client the bar stays full until the server's message arrives, and everywhere until a blow is over.
        if (!Match.RunsRules) return;

        Toucher = other.Object;
        if (!CheckIfPickable() && !TouchingFighter!.IsDead) return;

        PickItem(Toucher);
        StopPicking();
    }

    protected override void OnTriggerEnd(Collider other)
    {
        if (other.Object == _picker) StopPicking();
    }

    protected override void OnDisable() => StopPicking();

    /// <summary>The time belongs to the first who stands here; others neither speed it up nor end it.</summary>
    public void StartTrigger(Collider collider)
    {
        if (!isPickable) return;

        Toucher = collider.Object;
        if (!CheckIfPickable()) return;

        _picker = Toucher;
        _currentTime = 0;
        var bars = UIPanelPickableBarPool.Instance;
        if (bars != null) _progressBar = bars.GetAndSetPosition(Position, duration, KeyPickableBar);
    }

    private void StopPicking()
    {
        _picker = null;
        var bars = UIPanelPickableBarPool.Instance;
        if (bars != null) bars.Release(ref _progressBar);
    }
}
