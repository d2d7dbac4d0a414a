using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>A fighter's level, health and shield. One's own is larger and green, and also shows numbers and the next attack.</summary>
public class UIItemCharacterHPTracker : UIItemTracker
{
    public Bar characterHPBar = null!;
    public Bar characterShieldBar = null!;
    public Label textCharacterLevel = null!;

    /// <summary>Only the local player has one.</summary>
    public Bar? characterReloadBar;

    private static readonly Look s_frame = new(Palette.Outline, default, 0);

    private Cooldown _reload;

    public static UIItemCharacterHPTracker AddTo(Widget sheet, bool isLocalPlayer)
    {
        var root = sheet.AddWidget<Widget>("Health label").Sized(isLocalPlayer ? 208 : 172, isLocalPlayer ? 50 : 36).At(Spot.Center);
        return root.Object.Add<UIItemCharacterHPTracker>(label =>
        {
            label.offsetY = isLocalPlayer ? 152 : 144;
            label.AddBars(root, isLocalPlayer);
            label.AddLevel(root, isLocalPlayer);
        });
    }

    public override void SetCharacterToTrack(SceneObject characterToTrack)
    {
        base.SetCharacterToTrack(characterToTrack);
        PopulateData();
        EventBus.Listen<HealthChangeEvent>(this, changed => Refresh(changed.AffectedHealth));
        EventBus.Listen<ShieldChangeEvent>(this, changed => Refresh(changed.AffectedShield));
        EventBus.Listen<CharacterLevelEvent>(this, level =>
        {
            if (level.Owner == characterToTrack) textCharacterLevel.Text = level.CurrentLevel.ToString();
        });
        Enabled = characterReloadBar != null;
        if (Enabled) EventBus.Listen<WeaponUseEvent>(this, OnWeaponUse);
    }

    protected override void OnFrame()
    {
        if (characterReloadBar != null) characterReloadBar.FillAmount = _reload.Readiness;
    }

    public void PopulateData()
    {
        var health = characterHealth;
        characterHPBar.FillAmount = health.CurrentHealth / health.MaximumHealth;
        characterShieldBar.FillAmount = health.MaximumShield > 0 ? health.CurrentShield / health.MaximumShield : 0;

        // Who still stands never reads 0.
        if (characterReloadBar != null) characterHPBar.Text = $"{Math.Max(1, (int)health.CurrentHealth)}/{(int)health.MaximumHealth}";
    }

    private void Refresh(Health changed)
    {
        if (!IsNotTheCharacterBeingTracked(changed)) PopulateData();
    }

    private void OnWeaponUse(WeaponUseEvent used)
    {
        if (used.Weapon.Owner == characterHealth.Fighter) _reload = Cooldown.Of(used.Weapon);
    }

    private void AddBars(Widget root, bool isOwn)
    {
        var bars = root.AddColumn(2).Fill(new Sides(30, isOwn ? 0 : 2, 0, isOwn ? 0 : 2));
        bars.Look = s_frame;
        bars.Corner = 10;
        bars.Padding = new Sides(9, 4, 4, 4);
        characterHPBar = AddBar(bars, isOwn ? Palette.OwnFighter : Palette.Health, isOwn ? 22 : 14);
        characterHPBar.HasTrail = true;
        characterShieldBar = AddBar(bars, Palette.Shield, isOwn ? 9 : 8);
        if (isOwn) characterReloadBar = AddBar(bars, Palette.SunEdge, 7);
    }

    private static Bar AddBar(Widget bars, Color color, float height)
    {
        var bar = bars.AddWidget<Bar>().Tall(height);
        bar.Color = color;
        return bar;
    }

    private void AddLevel(Widget root, bool isOwn)
    {
        var chip = root.AddWidget<Panel>("Level").Sized(36, 36).At(Spot.Left);
        chip.Look = new Look(isOwn ? Palette.Sun : Palette.Milk, default, 0);
        chip.Corner = 12;
        textCharacterLevel = chip.AddLabel("1", TextStyle.SmallButton).At(Spot.Center);
    }
}
