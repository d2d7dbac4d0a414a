/*
 * Shows the local player's level, experience and kills, and the number of fighters alive.
 * Experience goes through the nested Presenter, which writes spawn and level events into one
 * PayloadData and hands it to OnPayload, where the bar and the level text are redrawn. The counts
 * do not pass through it: the panel listens to spawns and deaths itself. Panel and presenter each
 * keep their own _model, set when the local player spawns.
 */
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>The local player's level and experience, how many they have defeated, and how many are left.</summary>
public class UIPanelPlayerStats : ScreenController<UIPanelPlayerStats.PayloadData>, IBattleScreen
{
    public Bar playerExpBar = null!;
    public Label textPlayerExp = null!;
    public Label textPlayerKillStats = null!;
    public Label textNumberOfAlivePlayers = null!;

    private Presenter? _presenter;
    private PayloadData? _properties;
    private Fighter? _model;
    /// <summary>
    /// Starts at 0, which differs from level 1, so the first payload writes the level text.
    /// </summary>
    private int _shownLevel;
    private Column _plate = null!;

    public int playerKillStats { get; private set; }
    public int numberOfAlivePlayers { get; private set; }

    public void Compose(Widget sheet)
    {
        _plate = sheet.AddEdges().AddColumn(12).Named("Stats").Wide(430).At(BattleScreens.Margin, BattleScreens.Margin);
        _plate.Look = Look.Glass;
        _plate.Corner = 28;
        _plate.Padding = new Sides(22, 18);
        textPlayerExp = _plate.AddLabel("", TextStyle.Heading3);
        playerExpBar = _plate.AddWidget<Bar>("Experience").Tall(22);
        playerExpBar.Color = Palette.Experience;
        playerExpBar.FillAmount = 0;

        var counts = _plate.AddRow(8);
        counts.AddSymbol(Icons.Skull);
        textPlayerKillStats = counts.AddLabel("", TextStyle.Body.WithWeight(Weight.SemiBold));
        counts.AddSymbol(Icons.Friends).After(16);
        textNumberOfAlivePlayers = counts.AddLabel("", TextStyle.Body.WithWeight(Weight.SemiBold));

        _plate.Object.Add<SeeThroughPanel>();

        // Before the match there is nothing to count.
        _plate.Object.SetActive(false);
    }

    protected override void OnCreate()
    {
        textPlayerKillStats.Text = Languages.Translate("Killed: ") + 0;
        textNumberOfAlivePlayers.Text = Languages.Translate("Alived: ") + 0;
        EventBus.Listen<PlayerSpawnedEvent>(this, OnSpawned);
        EventBus.Listen<CharacterDeathEvent>(this, OnDeath);
        _presenter = new Presenter(this);
    }

    protected override void OnDestroy() => _presenter?.Dispose();

    protected override void OnPayload(PayloadData payload)
    {
        // After the first payload this is the same object again, since the presenter changes the
        // stored record in place. Comparing old and new here would find no difference; _shownLevel
        // exists for that.
        _properties = payload;
        UpdateExpBar();
        UpdateTextLevel();
    }

    public void UpdateExpBar()
    {
        // Stops before the first payload, and also at a maximum of 0, by which the fill below
        // would be divided.
        if (_properties is not { maxExpOfLevel: > 0 } shown) return;

        // Above level 1 the experience of the first level is taken off, and the remainder gives
        // the part within the current level. With 250 experience, 100 for the first level and 100
        // per level, 150 % 100 / 100 fills half the bar. An exact multiple gives an empty bar.
        var inLevel = shown.currentLevel == 1 ? shown.currentExp : shown.currentExp - shown.firstLevelExp;
        playerExpBar.FillAmount = inLevel % shown.maxExpOfLevel / shown.maxExpOfLevel;
    }

    public void UpdateTextLevel()
    {
        if (_properties == null || _properties.currentLevel == _shownLevel) return;

        _shownLevel = _properties.currentLevel;
        textPlayerExp.Text = Languages.Translate("LEVEL ") + _shownLevel;
    }

    private void OnSpawned(PlayerSpawnedEvent spawned)
    {
        // The first spawn of any fighter brings the plate up; later ones change nothing here.
        _plate.Object.SetActive(true);
        CountAlive(+1);
        if (spawned.isLocalPlayer) _model = spawned.newlySpawnedPlayer.Get<Fighter>();
    }

    private void OnDeath(CharacterDeathEvent death)
    {
        CountAlive(-1);
        // The null check comes first because an Instigator of null would otherwise equal a _model
        // that is not set yet. The count is raised before it is written, so the text shows the new
        // number.
        if (_model != null && death.Instigator == _model) textPlayerKillStats.Text = Languages.Translate("Killed: ") + ++playerKillStats;
    }

    private void CountAlive(int change)
    {
        numberOfAlivePlayers += change;
        textNumberOfAlivePlayers.Text = Languages.Translate("Alive: ") + numberOfAlivePlayers;
    }

    /// <summary>Turns the local player's experience into the record that the panel draws.</summary>
    public sealed class Presenter : IDisposable
    {
        private readonly UIPanelPlayerStats _view;
        private Fighter? _model;

        public Presenter(UIPanelPlayerStats view)
        {
            _view = view;
            EventBus.Listen<PlayerSpawnedEvent>(view, OnSpawned);
            EventBus.Listen<CharacterLevelEvent>(view, OnLevel);
        }

        public PayloadData GetViewProperties() => _view._properties ?? new();

        public void PopulateLocalPlayerData()
        {
            // Null before the local player has spawned and again after Dispose.
            if (_model == null) return;

            var exp = _model.Get<Exp>()!;
            var properties = GetViewProperties();
            // Only this path sets firstLevelExp. OnLevel reuses the same record, so the value read
            // at the spawn stays in it.
            properties.firstLevelExp = exp.FirstLevelExp;
            Show(properties, exp.CurrentExp, exp.ExpPerLevel, exp.CurrentLevel);
        }

        public void Dispose()
        {
            _model = null;
            EventBus.StopListening<PlayerSpawnedEvent>(OnSpawned);
            EventBus.StopListening<CharacterLevelEvent>(OnLevel);
        }

        private void OnSpawned(PlayerSpawnedEvent spawned)
        {
            if (!spawned.isLocalPlayer) return;

            _model = spawned.newlySpawnedPlayer.Get<Fighter>();
            PopulateLocalPlayerData();
        }

        private void OnLevel(CharacterLevelEvent level)
        {
            // Level events of other fighters arrive here too. Owner is a scene object, so it is
            // compared with the fighter's Object and not with the fighter.
            if (_model != null && level.Owner == _model.Object)
                Show(GetViewProperties(), level.CurrentExp, level.MaxExpOfLevel, level.CurrentLevel);
        }

        private void Show(PayloadData properties, int exp, int expOfLevel, int level)
        {
            properties.currentExp = exp;
            properties.maxExpOfLevel = expOfLevel;
            properties.currentLevel = level;
            _view.OnPayload(properties);
        }
    }

    public sealed class PayloadData
    {
        /// <summary>
        /// Floats, so that the division for the bar keeps its fraction; as integers, 50 / 100 would
        /// be 0.
        /// </summary>
        public float currentExp;
        public float firstLevelExp;
        public float maxExpOfLevel;
        public int currentLevel;
    }
}
