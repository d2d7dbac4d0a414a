/*
 * Builds the plate over a fighter, with bars for health, shield and reload and a chip for the
 * level, and keeps it up to date. AddTo makes the widgets; SetCharacterToTrack then binds a
 * fighter, fills the plate once and starts listening. From there health, shield and level follow
 * events from the EventBus, which are filtered down to the bound fighter. The reload bar alone is
 * refreshed each frame, from a cooldown that a weapon use starts.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>A fighter's level, health and shield, and a player's next attack. One's own is larger and also shows numbers.</summary>
public class UIItemCharacterHPTracker : UIItemTracker
{
    public Bar characterHPBar = null!;
    public Bar characterShieldBar = null!;
    public Bar characterReloadBar = null!;
    public Label textCharacterHP = null!;
    public Label textCharacterLevel = null!;

    private const float NameHeight = 26;

    private static readonly Look s_frame = new(Palette.Outline, default, 0);

    private Fighter _character = null!;
    private SceneObject _characterObject = null!;
    /// <summary>
    /// Taken from this fighter's weapon change events, and compared with the weapon of each use
    /// event to tell this fighter's attacks from those of others.
    /// </summary>
    private Weapon? _characterWeapon;
    private Cooldown _reload;

    /// <summary>
    /// A default that AddTo replaces with 152 for one's own plate and 144 for the others.
    /// </summary>
    public UIItemCharacterHPTracker() => offsetY = 64;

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

    protected override void OnFrame() => characterReloadBar.FillAmount = _reload.Readiness;

    public override void SetCharacterToTrack(SceneObject characterToTrack)
    {
        // The base call has to come first: it sets rectTransform, characterHealth and Slot, which
        // the steps below read.
        base.SetCharacterToTrack(characterToTrack);
        _characterObject = characterToTrack;
        _character = characterToTrack.Get<Fighter>()!;
        // The slot asks for 26 units more than the plate's own height, so that the name fits in as
        // well: one's own plate of 208 by 50 reserves 208 by 76.
        Slot.Size = new Vector2(rectTransform.Width, rectTransform.Height + NameHeight);
        characterReloadBar.Object.SetActive(_character.IsPlayer);
        // OnFrame serves nothing but the reload bar, so the script is enabled only where that bar
        // is shown.
        Enabled = _character.IsPlayer;

        // The plate is filled by hand before listening starts, because events tell only of later
        // changes.
        ResetDisplayTextOnStart();
        PopulateData();
        UpdateShield(characterHealth.CurrentShield, 0, characterHealth.MaximumShield);
        Listen();
    }

    public void ResetDisplayTextOnStart()
    {
        // A starting value; the fighter's next CharacterLevelEvent overwrites it.
        textCharacterLevel.Text = "1";
        ShowNumbers((int)characterHealth.CurrentHealth);
    }

    public void PopulateData() => characterHPBar.FillAmount = characterHealth.CurrentHealth / characterHealth.MaximumHealth;

    /// <summary>Who still stands never reads 0.</summary>
    public void UpdateHealthText(HealthChangeEvent healthChangeEvent) =>
        ShowNumbers(Math.Max(1, (int)healthChangeEvent.AffectedHealth.CurrentHealth));

    /// <summary>
    /// An empty range, such as 0 to 0 for a fighter without a shield, gives an empty bar instead of
    /// a division by zero. A shield of 30 in a range of 0 to 120 fills a quarter.
    /// </summary>
    public void UpdateShield(float currentValue, float minValue, float maxValue) =>
        characterShieldBar.FillAmount = maxValue > minValue ? (currentValue - minValue) / (maxValue - minValue) : 0;

    public void SetHPBarColor(Color color) => characterHPBar.Color = color;

    /// <summary>It takes the bar's colour. Null gives the plain bar back.</summary>
    public void SetHPBarSprite(Sprite? sprite) => characterHPBar.Sprite = sprite;

    private void Listen()
    {
        EventBus.Listen<HealthChangeEvent>(this, OnHealthChanged);
        EventBus.Listen<ShieldChangeEvent>(this, OnShieldChanged);
        EventBus.Listen<CharacterLevelEvent>(this, level =>
        {
            if (level.Owner == _characterObject) textCharacterLevel.Text = level.CurrentLevel.ToString();
        });
        // The two weapon events only drive the reload bar, which is hidden for a fighter that
        // isn't a player.
        if (!_character.IsPlayer) return;

        EventBus.Listen<CharacterChangeWeaponEvent>(this, changed =>
        {
            if (changed.Owner == _character) _characterWeapon = changed.NewWeapon;
        });
        EventBus.Listen<WeaponUseEvent>(this, used =>
        {
            if (used.Weapon == _characterWeapon) _reload = Cooldown.Of(used.Weapon);
        });
    }

    private void OnHealthChanged(HealthChangeEvent changed)
    {
        // Changes of other fighters arrive here too, so each label has to pick out its own.
        if (IsNotTheCharacterBeingTracked(changed.AffectedHealth)) return;

        PopulateData();
        UpdateHealthText(changed);
    }

    // The event tells where the shield would end behind the health; here it has a bar of its own.
    private void OnShieldChanged(ShieldChangeEvent changed)
    {
        if (!IsNotTheCharacterBeingTracked(changed.AffectedShield))
            UpdateShield(characterHealth.CurrentShield, 0, characterHealth.MaximumShield);
    }

    private void ShowNumbers(int health)
    {
        // AddBars enables this label on one's own plate only, so no text is built for the others.
        // Casting drops the fraction: a maximum of 150.8 reads 150.
        if (textCharacterHP.Enabled) textCharacterHP.Text = $"{health}/{(int)characterHealth.MaximumHealth}";
    }

    private void AddBars(Widget root, bool isOwn)
    {
        // The 30 units left free belong to the level chip. It is 36 wide and so reaches 6 into the
        // frame, which the left padding of 9 keeps clear of the bars.
        var bars = root.AddColumn(2).Wide(root.Width - 30).At(Spot.Right);
        bars.Look = s_frame;
        bars.Corner = 10;
        bars.Padding = new Sides(9, 4, 4, 4);
        // On one's own plate the bars of 22, 9 and 7, two gaps of 2 and the padding of 4 above and
        // below add up to the root's height of 50.
        characterHPBar = AddBar(bars, Palette.Health, isOwn ? 22 : 14);
        characterHPBar.HasTrail = true;
        characterShieldBar = AddBar(bars, Palette.Shield, isOwn ? 9 : 8);
        characterReloadBar = AddBar(bars, Palette.SunEdge, isOwn ? 7 : 4);

        textCharacterHP = characterHPBar.AddLabel("", TextStyle.StrongNote).At(Spot.Center);
        textCharacterHP.Color = Color.White;
        textCharacterHP.Outline = 5;
        textCharacterHP.Enabled = isOwn;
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
        textCharacterLevel = chip.AddLabel("", TextStyle.SmallButton).At(Spot.Center);
    }
}
