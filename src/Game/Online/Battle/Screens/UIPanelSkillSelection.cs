/*
 * Offers skill cards when the local player's level changes and gives the chosen skill to that
 * fighter's CharacterSkill. The spawn event supplies the fighter and its ability; OnLevel then
 * draws the cards through RandomPassiveSkillSlot and Offer, and shows the panel. Take adds the
 * skill and hides the panel again. The panel's active state tells whether an offer is open, so
 * hiding it also ends the key input in OnFrame.
 */
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Offers three skills at every new level of the local player. A click or the keys 1 to 3 take one.</summary>
public class UIPanelSkillSelection : ScreenController, IBattleScreen
{
    public Widget panelSkill = null!;
    public UIItemSkillSlot[] itemSkillSlots = [];

    // Whoever shoots there does not mean the card that has just come up under the pointer.
    private const float UntouchableSeconds = 0.6f;

    /// <summary>
    /// Compose makes one card for each entry, so the length also sets how many skills are drawn.
    /// OnFrame reaches for cards 0 to 2 and needs at least three.
    /// </summary>
    private static readonly string[] s_gamepadKeys = ["←", "↑", "→"];

    private Fighter? _character;
    private CharacterSkill? _localPlayerSkill;
    private int _currentLevel = 1;

    private static SkillDatabase skillDatabase => SkillDatabase.Instance!;

    public void Compose(Widget sheet)
    {
        var offers = sheet.AddColumn(16).Named("Offers").At(Spot.Bottom, 0, 56);
        offers.Across = Align.Center;
        offers.AddPill("Level up! Pick one").Tall(44);
        var cards = offers.AddRow(20);
        itemSkillSlots = [.. s_gamepadKeys.Select((gamepadKey, index) => UIItemSkillSlot.AddTo(cards, $"{index + 1}", gamepadKey))];
        panelSkill = offers;
    }

    protected override void OnCreate()
    {
        foreach (var slot in itemSkillSlots) slot.InitExternal(this);
        CloseUI();
        EventBus.Listen<CharacterLevelEvent>(this, OnLevel);
        EventBus.Listen<PlayerSpawnedEvent>(this, spawned =>
        {
            if (!spawned.isLocalPlayer) return;

            _character = spawned.newlySpawnedPlayer.Get<Fighter>()!;
            _localPlayerSkill = _character.GetAbility<CharacterSkill>();
        });
    }

    protected override void OnFrame()
    {
        if (!panelSkill.Object.IsActive || _character == null || !(_character.Input as CustomInputManager).IsAlive(out var input)) return;

        // When several buttons are held, the lowest card wins; -1 means none. Being held is
        // enough, but Take hides the panel, so one press takes one card.
        var slot = input.LearnSkill1Button.IsHeld ? 0 : input.LearnSkill2Button.IsHeld ? 1 : input.LearnSkill3Button.IsHeld ? 2 : -1;
        if (slot >= 0) Take(itemSkillSlots[slot]);
    }

    /// <summary>Those that would change nothing for the local player are left out. Online the server expects these for the level.</summary>
    public void RandomPassiveSkillSlot()
    {
        var online = _character != null && NetworkPlayerManager.IsGameOnline() ? _character.Get<NetworkCharacter>() : null;
        // The server's offer is copied into a new list, because Offer appends to the list it gets
        // when fewer numbers than cards are given.
        Offer(skillDatabase.passiveSkills.Count, GetPassiveSkillByIndex, online != null ? [.. online.OfferAt(_currentLevel)] : []);
    }

    public void RandomActiveSkillSlot() => Offer(skillDatabase.activeSkills.Count, GetActiveSkillByIndex, []);

    public static ISkillModifier GetPassiveSkillByIndex(int skillIndex) => skillDatabase.passiveSkills[skillIndex].GetSkillModifier()!;
    public static ISkillModifier GetActiveSkillByIndex(int skillIndex) => skillDatabase.activeSkills[skillIndex].GetSkillModifier()!;

    /// <summary>A number that is not to be avoided, as long as there is one.</summary>
    public static int RandomLeftOverSlot(int minInclusive, int maxExclusive, IEnumerable<int> avoidValues)
    {
        // From 0 to 5 (exclusive) without 1 and 3, the pick is among 0, 2 and 4. When all are
        // avoided, any number in the range may come, even one already drawn. ToList finishes the
        // query before the caller adds to the list it reads from.
        var left = Enumerable.Range(minInclusive, maxExclusive - minInclusive).Except(avoidValues).ToList();
        return left.Count > 0 ? Chance.Shared.Pick(left) : Chance.Shared.Range(minInclusive, maxExclusive);
    }

    public void OnSkillSelected(ISkillModifier skillModifier)
    {
        if (_localPlayerSkill != null) _localPlayerSkill.AddSkill(skillModifier);
    }

    public void Take(UIItemSkillSlot slot)
    {
        // A card without a skill does nothing and leaves the panel open.
        if (slot.GetSkillModifier() is not { } skill) return;

        OnSkillSelected(skill);
        GameSounds.Play("success");
        CloseUI();
    }

    public void CloseUI() => panelSkill.Object.SetActive(false);

    private void OnLevel(CharacterLevelEvent level)
    {
        if (_character == null || level.Owner != _character.Object || level.CurrentLevel == _currentLevel) return;

        // Must be set before the draw, which asks for the online offer by _currentLevel; otherwise
        // it would get the offer of the previous level.
        _currentLevel = level.CurrentLevel;
        if (skillDatabase.passiveSkills.Count == 0) return;

        RandomPassiveSkillSlot();
        panelSkill.Object.SetActive(true);
        panelSkill.IsInert = true;
        Delay(UntouchableSeconds, () => panelSkill.IsInert = false);
        ScreenMoves.Pop(panelSkill, static () => { });
    }

    private void Offer(int skillCount, Func<int, ISkillModifier> skillAt, List<int> drawn)
    {
        if (skillCount == 0) return;

        var weapon = _character != null ? _character.GetAbility<WeaponHand>()!.CurrentWeapon : null;
        // Useless skills and those already drawn are avoided, so the cards differ as long as
        // enough useful skills are left. With only two skills in the database, the third card
        // repeats one.
        var useless = Enumerable.Range(0, skillCount).Where(skill => !skillAt(skill).IsUsefulWith(weapon)).ToList();
        while (drawn.Count < itemSkillSlots.Length) drawn.Add(RandomLeftOverSlot(0, skillCount, drawn.Concat(useless)));
        foreach (var (index, slot) in itemSkillSlots.Index()) slot.SetSkill(skillAt(drawn[index]));
    }
}
