using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The menu of a thing in the world. It stands above the thing until the player chooses or walks away.</summary>
public class ActionSelector : ActionMenu
{
    public static readonly Template Template = new("ActionSelector", root => AddTo(root.Add<Widget>().Fill()));

    private const float Leeway = 1.2f;
    private const float Above = 56;

    private static readonly List<ActionSelector> selector_list = Statics.List<ActionSelector>();

    private PlayerCharacter? character;
    private Selectable? select;
    private Vector3 interact_pos;

    public static ActionSelector? Get() => selector_list.Count > 0 ? selector_list[0] : null;
    public static new List<ActionSelector> GetAll() => selector_list;

    /// <summary>One for each scene, in a widget that fills the screen.</summary>
    public static ActionSelector AddTo(Widget canvas) => AddMenu<ActionSelector>(canvas, "World menu", Accent.Home);

    public Selectable? GetSelectable() => select;
    public PlayerCharacter? GetPlayer() => character;

    protected override void OnCreate()
    {
        selector_list.Add(this);
        base.OnCreate();
    }

    protected override void OnLateFrame()
    {
        if (!visible) return;

        if (select == null || character == null || IsLeftBehind(character.Position, select)) Hide();
        else if (Cameras.Main.IsAlive(out var camera) && camera.ToScreen(interact_pos + Vector3.UnitY) is var pixel)
            PlaceAbove(ToPlace(new(pixel.X, pixel.Y)), Above);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        selector_list.Remove(this);
    }

    /// <param name="pos">The point that the avatar walked to.</param>
    public void Show(PlayerCharacter? character, Selectable? select, Vector3 pos)
    {
        if (character == null || select == null || (visible && select == this.select && character == this.character)) return;

        this.character = character;
        this.select = select;
        interact_pos = pos;
        var (name, about, _) = select.Get<TooltipTarget>().IsAlive(out var told) ? told.Describe() : ("", "", null);
        Fill(name, about, select.actions.Where(action => action.CanDoAction(character, select)));
        if (CountActiveSlots() > 0) Open();
        else Hide();
    }

    public override void Hide(bool instant = false)
    {
        base.Hide(instant);
        character = null;
        select = null;
    }

    public override void OnClickAction(SAction? action)
    {
        if (!visible || action == null || character == null || select == null) return;

        character.FaceTorward(interact_pos);
        if (action.CanDoAction(character, select)) action.DoAction(character, select);
        Hide();
    }

    // To its nearest edge: the middle of a long counter is out of reach even for somebody who leans on it.
    private bool IsLeftBehind(Vector3 player, Selectable select) =>
        Vector3.Distance(player, interact_pos) > select.use_range * Leeway || !select.IsInUseRange(player);
}
