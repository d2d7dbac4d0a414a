using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>Gives every fighter a label, and moves the labels just before a frame is drawn.</summary>
public abstract class UIPanelTracker<TLabel> : ScreenController, IBattleScreen where TLabel : UIItemTracker
{
    private readonly List<TLabel> _labels = new(25);

    protected Widget Sheet { get; private set; } = null!;

    public void Compose(Widget sheet) => Sheet = sheet;

    protected override void OnCreate()
    {
        EventBus.Listen<PlayerSpawnedEvent>(this, OnSpawned);
        Loop.BeforeDrawing.Add(this, PlaceAll);
    }

    protected abstract TLabel AddLabel(bool isLocalPlayer);

    private void OnSpawned(PlayerSpawnedEvent spawned)
    {
        var label = AddLabel(spawned.isLocalPlayer);
        label.SetCharacterToTrack(spawned.newlySpawnedPlayer);
        _labels.Add(label);

        // In a crowd one's own lies on top.
        if (!spawned.isLocalPlayer) label.Object.SiblingIndex = 0;
    }

    private void PlaceAll()
    {
        for (var i = _labels.Count - 1; i >= 0; i--)
        {
            if (_labels[i].TryReposition()) continue;

            _labels[i].Object.Destroy();
            _labels.RemoveAt(i);
        }
    }
}

public class UIPanelCharacterHPTracker : UIPanelTracker<UIItemCharacterHPTracker>
{
    protected override UIItemCharacterHPTracker AddLabel(bool isLocalPlayer) => UIItemCharacterHPTracker.AddTo(Sheet, isLocalPlayer);
}

public class UIPanelCharacterUsernameTracker : UIPanelTracker<UIItemCharacterUsernameTracker>, IScreenIDProvider
{
    public string ScreenID => "UIPanelCharacterUsernamTracker";

    protected override UIItemCharacterUsernameTracker AddLabel(bool isLocalPlayer) =>
        UIItemCharacterUsernameTracker.AddTo(Sheet, isLocalPlayer);
}
