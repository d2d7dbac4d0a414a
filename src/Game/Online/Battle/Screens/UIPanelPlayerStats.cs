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

    private readonly PayloadData _progress = new();
    private Fighter? model;
    private int _shownLevel;

    public int playerKillStats { get; private set; }
    public int numberOfAlivePlayers { get; private set; }

    public void Compose(Widget sheet)
    {
        var plate = sheet.AddEdges().AddColumn(12).Named("Stats").Wide(430).At(BattleScreens.Margin, BattleScreens.Margin);
        plate.Look = Look.Glass;
        plate.Corner = 28;
        plate.Padding = new Sides(22, 18);
        textPlayerExp = plate.AddLabel("", TextStyle.Heading3);
        playerExpBar = plate.AddWidget<Bar>("Experience").Tall(22);
        playerExpBar.Color = Palette.Experience;
        playerExpBar.FillAmount = 0;

        var counts = plate.AddRow(8);
        counts.AddSymbol(Icons.Skull);
        textPlayerKillStats = counts.AddLabel("", TextStyle.Body.WithWeight(Weight.SemiBold));
        counts.AddSymbol(Icons.Friends).After(16);
        textNumberOfAlivePlayers = counts.AddLabel("", TextStyle.Body.WithWeight(Weight.SemiBold));
    }

    protected override void OnCreate()
    {
        textPlayerKillStats.Text = Languages.Translate("Killed: ") + 0;
        textNumberOfAlivePlayers.Text = Languages.Translate("Alived: ") + 0;
        EventBus.Listen<PlayerSpawnedEvent>(this, OnSpawned);
        EventBus.Listen<CharacterDeathEvent>(this, OnDeath);
        EventBus.Listen<CharacterLevelEvent>(this, OnLevel);
    }

    protected override void OnPayload(PayloadData payload)
    {
        var inLevel = payload.currentLevel == 1 ? payload.currentExp : payload.currentExp - payload.firstLevelExp;
        playerExpBar.FillAmount = inLevel % payload.maxExpOfLevel / payload.maxExpOfLevel;
        if (payload.currentLevel == _shownLevel) return;

        _shownLevel = payload.currentLevel;
        textPlayerExp.Text = Languages.Translate("LEVEL ") + _shownLevel;
    }

    private void OnSpawned(PlayerSpawnedEvent spawned)
    {
        CountAlive(+1);
        if (!spawned.isLocalPlayer) return;

        model = spawned.newlySpawnedPlayer.Get<Fighter>();
        var exp = spawned.newlySpawnedPlayer.Get<Exp>()!;
        _progress.firstLevelExp = exp.FirstLevelExp;
        OnLevel(new CharacterLevelEvent(exp.CurrentExp, exp.ExpPerLevel, exp.CurrentLevel, exp.Object));
    }

    private void OnDeath(CharacterDeathEvent death)
    {
        CountAlive(-1);
        if (model != null && death.Instigator == model) textPlayerKillStats.Text = Languages.Translate("Killed: ") + ++playerKillStats;
    }

    private void OnLevel(CharacterLevelEvent level)
    {
        if (model == null || level.Owner != model.Object) return;

        _progress.currentExp = level.CurrentExp;
        _progress.maxExpOfLevel = level.MaxExpOfLevel;
        _progress.currentLevel = level.CurrentLevel;
        OnPayload(_progress);
    }

    private void CountAlive(int change)
    {
        numberOfAlivePlayers += change;
        textNumberOfAlivePlayers.Text = Languages.Translate("Alive: ") + numberOfAlivePlayers;
    }

    public sealed class PayloadData
    {
        public float currentExp;
        public float firstLevelExp;
        public float maxExpOfLevel;
        public int currentLevel;
    }
}
