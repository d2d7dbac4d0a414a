/*
 * Offers what the character can do with a thing, in a card that hangs over the point they walked
 * to. Show keeps character, thing and point, and has the base class fill and open the rows; with
 * no row to offer it hides instead. While the menu is visible, OnLateFrame closes it once the
 * character has left, or else places it anew. Hide forgets character and thing.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The menu of a thing in the world. It stands above the thing until the player chooses or walks away.</summary>
public class ActionSelector : ActionMenu
{
    public static readonly Template Template = new("ActionSelector", root => AddTo(root.Add<Widget>().Fill()));

    /// <summary>
    /// With a use_range of 2 the menu closes once the player is more than 2.4 from _interactPos, or
    /// sooner if IsInUseRange fails.
    /// </summary>
    private const float Leeway = 1.2f;
    private const float Above = 56;

    private static readonly List<ActionSelector> s_selectorList = Statics.List<ActionSelector>();

    private PlayerCharacter? _character;
    private Selectable? _select;
    private Vector3 _interactPos;

    public static ActionSelector? Get() => s_selectorList.Count > 0 ? s_selectorList[0] : null;
    public static new List<ActionSelector> GetAll() => s_selectorList;

    /// <summary>One for each scene, in a widget that fills the screen.</summary>
    public static ActionSelector AddTo(Widget canvas) => AddMenu<ActionSelector>(canvas, "World menu", Accent.Home);

    public Selectable? GetSelectable() => _select;
    public PlayerCharacter? GetPlayer() => _character;

    protected override void OnCreate()
    {
        s_selectorList.Add(this);
        base.OnCreate();
    }

    protected override void OnLateFrame()
    {
        if (!visible) return;

        // Repeated in each late frame of an open menu, so that the animal does not walk away from
        // under it; one of the Enemy group is not held.
        if (_select.IsAlive(out var thing) && thing.GetCharacter().IsAlive(out var animal)
            && animal.GetDestructible().attack_group != AttackGroup.Enemy) animal.StandStill();
        if (_select == null || _character == null || IsLeftBehind(_character.Position, _select)) Hide();
        else if (Cameras.Main.IsAlive(out var camera) && camera.ToScreen(_interactPos + Vector3.UnitY) is var pixel)
            PlaceAbove(ToPlace(new(pixel.X, pixel.Y)), Above);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_selectorList.Remove(this);
    }

    /// <param name="pos">The point that the avatar walked to.</param>
    public void Show(PlayerCharacter? character, Selectable? select, Vector3 pos)
    {
        // Asking again for the same pair leaves an open menu as it is; another thing or character
        // fills it anew.
        if (character == null || select == null || (visible && select == _select && character == _character)) return;

        _character = character;
        _select = select;
        _interactPos = pos;
        var (name, about, _) = select.Get<TooltipTarget>().IsAlive(out var told) ? told.Describe() : ("", "", null);
        Fill(name, about, select.actions.Where(action => action.CanDoAction(character, select)));
        if (CountActiveSlots() > 0) Open();
        else Hide();
    }

    public override void Hide(bool instant = false)
    {
        base.Hide(instant);
        _character = null;
        _select = null;
    }

    public override void OnClickAction(SAction? action)
    {
        if (!visible || action == null || _character == null || _select == null) return;

        _character.FaceTorward(_interactPos);
        // What was possible when the rows were filled may not be now, so it is asked again. Hide
        // has to come last, as it clears both fields used here.
        if (action.CanDoAction(_character, _select)) action.DoAction(_character, _select);
        Hide();
    }

    // To its nearest edge: the middle of a long counter is out of reach even for somebody who leans on it.
    private bool IsLeftBehind(Vector3 player, Selectable select) =>
        Vector3.Distance(player, _interactPos) > select.use_range * Leeway || !select.IsInUseRange(player);
}
