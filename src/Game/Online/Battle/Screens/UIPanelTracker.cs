/*
 * Keeps labels over the fighters: the base class makes, moves and drops them, and the two
 * subclasses hold one list each, for health and for names. On a spawn the subclass calls Track for
 * a bound label and stores it; before each drawing it passes its list to Reposition. Compose must
 * have run before OnCreate, which reads the canvas from Sheet.
 */
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Gives every fighter a label, and moves the labels just before a frame is drawn.</summary>
public abstract class UIPanelTracker : ScreenController, IBattleScreen
{
    private Widget _canvasRectTransform = null!;
    private Camera? _uiCamera;

    /// <summary>Makes a label on a sheet; the local player's is larger.</summary>
    public delegate T LabelTemplate<out T>(Widget sheet, bool isLocalPlayer);

    protected Widget Sheet { get; private set; } = null!;

    public void Compose(Widget sheet) => Sheet = sheet;

    protected override void OnCreate()
    {
        _canvasRectTransform = Sheet.Canvas!;
        EventBus.Listen<PlayerSpawnedEvent>(this, OnSpawned);
        Loop.BeforeDrawing.Add(this, OnBeforeDrawing);
    }

    protected abstract void OnSpawned(PlayerSpawnedEvent spawned);
    protected abstract void OnBeforeDrawing();

    protected T Track<T>(LabelTemplate<T> template, PlayerSpawnedEvent spawned) where T : UIItemTracker
    {
        var label = template(Sheet, spawned.isLocalPlayer);
        label.SetCharacterToTrack(spawned.newlySpawnedPlayer);

        // In a crowd one's own lies on top.
        if (!spawned.isLocalPlayer) label.Object.SiblingIndex = 0;
        return label;
    }

    /// <summary>Drops the labels of fighters who are gone.</summary>
    protected void Reposition<T>(List<T> labels) where T : UIItemTracker
    {
        // Looked up again as long as there is none. Until then the labels are not moved, but those
        // of fighters who are gone are still removed.
        if (_uiCamera == null) _uiCamera = Cameras.Main;
        // Runs backwards so that RemoveAt shifts only labels already handled: when 2 of 0 to 4
        // goes, 3 and 4 move down and 1 comes next. Forwards, the label after a removed one would
        // be skipped.
        for (var i = labels.Count - 1; i >= 0; i--)
        {
            if (labels[i].IsFighterGone)
            {
                labels[i].Object.Destroy();
                labels.RemoveAt(i);
            }
            else if (_uiCamera != null)
            {
                labels[i].CustomUpdate(_canvasRectTransform, _uiCamera);
            }
        }
    }
}

/// <summary>The level, health and shield over every fighter.</summary>
public class UIPanelCharacterHPTracker : UIPanelTracker
{
    /// <summary>
    /// Read at every spawn, so a new template affects only labels made afterwards.
    /// </summary>
    public LabelTemplate<UIItemCharacterHPTracker> templateCharacterHPTracker = UIItemCharacterHPTracker.AddTo;
    public Color friendHPBar = Palette.OwnFighter;
    public Color enemyHPBar = Palette.Health;

    /// <summary>
    /// 25 is the room reserved at the start, not a limit.
    /// </summary>
    private readonly List<UIItemCharacterHPTracker> _activeCharacterHPTrackers = new(25);

    protected override void OnSpawned(PlayerSpawnedEvent spawned)
    {
        var label = Track(templateCharacterHPTracker, spawned);
        // Only the local player's bar gets friendHPBar; all other fighters get the enemy colour.
        label.SetHPBarColor(spawned.isLocalPlayer ? friendHPBar : enemyHPBar);
        _activeCharacterHPTrackers.Add(label);
    }

    protected override void OnBeforeDrawing() => Reposition(_activeCharacterHPTrackers);
}

/// <summary>The name over every fighter.</summary>
public class UIPanelCharacterUsernameTracker : UIPanelTracker, IScreenIDProvider
{
    public LabelTemplate<UIItemCharacterUsernameTracker> templateCharacterUsernameTracker = UIItemCharacterUsernameTracker.AddTo;

    private readonly List<UIItemCharacterUsernameTracker> _activeCharacterUsernameTrackers = new(25);

    public string ScreenID => "UIPanelCharacterUsernamTracker";

    protected override void OnSpawned(PlayerSpawnedEvent spawned) =>
        _activeCharacterUsernameTrackers.Add(Track(templateCharacterUsernameTracker, spawned));

    protected override void OnBeforeDrawing() => Reposition(_activeCharacterUsernameTrackers);
}
