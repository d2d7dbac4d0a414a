/*
 * Sets up the world that the work tests share and gives them short ways to place, click, drag and
 * read. The constructor switches on the rules for damage, item actions and needs, adds the shop's
 * window, and then fills hand and backpack. Put and Build place a thing at Ahead unless told
 * otherwise and let the game run briefly, so a test can use the result at once.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Panels;

namespace Quorrin.Game.Tests.Work;

/// <summary>The meadow with the rules of the island switched on, and with the shop's window.</summary>
public sealed class WorkWorld : ItemWorld
{
    public static readonly Vector3 Ahead = new(0, 0, 2.5f);

    /// <param name="stacks">The backpack, as <see cref="ItemWorld.Fill"/> takes it.</param>
    /// <param name="holds">What is in the hand.</param>
    public WorkWorld(string stacks = "", string holds = "")
    {
        var rules = TheGameplay.Get();
        rules.destructibleHpEnabled = true;
        rules.craftItemActionEnabled = true;
        rules.playerAttributesEnabled = true;
        ShopPanel.AddTo(Screen.Object.Parent!.Get<Widget>()!);
        if (holds != "")
        {
            // The tool passes through slot 0 of the backpack and is equipped from there, so this
            // has to come before the stacks are filled in.
            Fill(Own, holds);
            Player.Inventory.EquipItem(0);
        }

        if (stacks != "") Fill(Own, stacks);
    }

    public string Carried => Read(Own);
    public PlayerCharacterCraft Crafting => Player.Crafting!;

    /// <summary>
    /// Adds up quantities, so one stack of two counts as 2.
    /// </summary>
    public static int CountLying(string item) => Item.GetAll().Where(one => one.data.id == item).Sum(one => one.quantity);

    public int Count(string item) => Own.CountItem(item);

    public SceneObject Put(string template, Vector3? at = null)
    {
        var thing = Template.Get(template)!.Make(at ?? Ahead);
        // Things without an id are left as they are. The id comes from the template alone, so two
        // things of one template would share it.
        if (thing.Get<UniqueID>().IsAlive(out var id)) id.SetUID($"the {template}");
        Play(0.6f);
        return thing;
    }

    public Construction Build(string id, Vector3? at = null)
    {
        var built = Construction.Create(ConstructionData.Get(id)!, at ?? Ahead);
        Play(0.6f);
        return built;
    }

    public void ClickOn(SceneObject thing) => Click(thing.Position + Vector3.UnitY * 0.3f);

    public void DragOnto(int slot, SceneObject thing) => Drag(At(Bar, slot), At(thing.Position + Vector3.UnitY * 0.2f));

    /// <summary>
    /// Of several widgets with the same name the last one found is taken.
    /// </summary>
    public static Widget Named(string name) => Find.All<Widget>().FindLast(widget => widget.Name == name)!;

    public void Press(string widget) => ClickAt(Named(widget).ScreenArea.Center, thenWait: 0.5f);
}
