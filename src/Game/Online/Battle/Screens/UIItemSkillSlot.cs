/*
 * Builds the card of one skill, with icon, name, description and key cap, and reports a click on
 * it to the selection panel. AddTo makes the card, InitExternal must hand over the panel before a
 * click can be served, and SetSkill fills the card and remembers the skill. The panel gets the
 * slot itself on a click, and GetSkillModifier tells which skill it holds.
 */
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>The card of one skill on offer.</summary>
public class UIItemSkillSlot : Script
{
    public Symbol imageSkillIcon = null!;
    public Label textSkillName = null!;

    private UIPanelSkillSelection _panelSkillSelection = null!;
    private Panel _tile = null!;
    private Label _description = null!;
    private ISkillModifier? _skillModifier;

    public static UIItemSkillSlot AddTo(Widget row, string key, string gamepadKey)
    {
        var card = row.AddTile(24, 6).Named($"Offer {key}").Sized(244, 136);
        card.Shade = Shade.Card;
        var slot = card.Object.Add<UIItemSkillSlot>();
        slot._tile = card.AddWidget<Panel>("Icon").Sized(56, 56).At(16, 16);
        slot._tile.Corner = 18;
        slot.imageSkillIcon = slot._tile.AddSymbol(Icons.Spark, 32).At(Spot.Center);
        // The icon ends at 16 + 56 = 72, so the title starts 12 units after it and ends at 236, 8
        // short of the card's edge.
        var title = card.AddRow().Sized(152, 60).At(84, 14);
        slot.textSkillName = title.AddLabel("", new TextStyle(20, 24, Weight.Bold)).Growing();
        slot.textSkillName.MaxLines = 2;
        slot._description = card.AddNote("", new TextStyle(15, 18, Weight.Medium)).Wide(216).At(18, 84);
        slot._description.MaxLines = 2;
        card.AddKeyCap(key).At(Spot.Bottom, 0, -16).GamepadText = gamepadKey;
        // The panel is looked up at the click, because it is still null while the card is being
        // built.
        card.Clicked.Add(() => slot._panelSkillSelection.Take(slot));
        return slot;
    }

    public void InitExternal(UIPanelSkillSelection panelSkillSelection) => _panelSkillSelection = panelSkillSelection;

    /// <summary>
    /// Null until SetSkill has been called.
    /// </summary>
    public ISkillModifier? GetSkillModifier() => _skillModifier;

    public void SetSkill(ISkillModifier skill)
    {
        _skillModifier = skill;
        imageSkillIcon.Icon = skill.GetSkillIcon();
        textSkillName.Text = skill.GetSkillName();
        _description.Text = Languages.Translate(skill.Description);
        _tile.Look = new Look(ColorOf(skill), default, 0);
        imageSkillIcon.Color = Color.White;
    }

    public void SetSkill(IProjectileElementTypeModifier skill, Dictionary<ElementType, byte> elementLevels)
    {
        // The shared overload fills the whole card, its plain icon included, so the icon for the
        // current levels has to be set after it.
        SetSkill(skill);
        imageSkillIcon.Icon = skill.GetSkillIconOnLevel(elementLevels);
    }

    /// <summary>
    /// The first match wins, so the order counts: a HealthModifier that also is an IPlayerModifier
    /// would get the health colour. A skill that fits no case gets the last one.
    /// </summary>
    private static Color ColorOf(ISkillModifier skill) => skill switch
    {
        HealthModifier => Palette.Health,
        IPlayerModifier => Palette.DurabilityHigh,
        IWeaponModifier => Palette.SunLip,
        DamageModifier => Accent.Play.Base,
        _ => Palette.Thirst,
    };
}
