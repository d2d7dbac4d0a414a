/*
 * Builds a world with the game's panels and gives tests the means to work them. The constructor
 * composes the interface and plays a moment so that it is up before a test begins. Tests then
 * write stock with Fill, act with ClickAt, Choose, Drag or Type, and compare the text from Read
 * and Menu. Fill, ClickAt and Drag end by playing game time, so the panels have had time to react
 * when they return.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Avatar;

namespace Quorrin.Game.Tests.Panels;

/// <summary>The meadow with the item bar and the panels of the world over it, played with pointer and keys.</summary>
public class ItemWorld : AvatarWorld
{
    public ItemWorld() : base(rules => rules.itemDurabilityEnabled = true)
    {
        GameTemplates.Register();
        SceneObject.Compose(() =>
        {
            // Screen must be set first, because the bar, the menu's display and the panels on top
            // are attached to it.
            Screen = PlayerUI.AddTo(TheUI.AddCanvas().gameplay_ui).canvas_group!;
            Bar = InventoryPanel.AddBar(Screen);
            ActionSelector.Template.MakeUnder(WorldPanels.AddToDisplay(Screen).Object);
            WorldPanels.AddOnTop(Screen);
        });
        Play(0.2f);
    }

    public Widget Screen { get; private set; } = null!;
    public InventoryPanel Bar { get; private set; } = null!;
    public InventoryData Own => Player.InventoryData;

    /// <summary>The rows of the menu that is open; empty without one.</summary>
    public string Menu => string.Join(", ", OpenRows.Select(row => row.Text));

    /// <summary>
    /// Rows of several visible menus are joined, so a second menu left open by mistake shows up in
    /// Menu. Choose fails if its row is missing or appears twice.
    /// </summary>
    private IEnumerable<MenuRow> OpenRows =>
        Find.All<ActionMenu>().Where(menu => menu.IsVisible()).SelectMany(menu => menu.Object.GetAllBelow<MenuRow>());

    /// <summary>From slot 0 on: "carrot*5 - axe" is five carrots, an empty slot and an axe; "axe!" belongs to the account.</summary>
    public void Fill(InventoryData inventory, string stacks)
    {
        // Slots are numbered before the dashes are filtered out, so "- bottle" puts the bottle in
        // slot 1. A missing count means 1, and a trailing "!" becomes the origin "known". Nothing
        // is cleared first: the stacks are added to what the inventory already holds.
        foreach (var (slot, stack) in stacks.Split(' ').Index().Where(entry => entry.Item != "-"))
        {
            var parts = stack.TrimEnd('!').Split('*');
            var item = ItemData.Get(parts[0])!;
            var quantity = parts.Length > 1 ? int.Parse(parts[1]) : 1;
            inventory.AddItemAt(item.id, slot, quantity, item.durability, UniqueID.GenerateUniqueID(), stack.EndsWith('!') ? "known" : "");
        }

        Play(0.15f);
    }

    /// <summary>As <see cref="Fill"/> takes it.</summary>
    public static string Read(InventoryData inventory) => inventory.items.Count == 0 ? "-" : string.Join(' ',
        Enumerable.Range(0, inventory.items.Max(entry => entry.Key) + 1).Select(slot => inventory.GetItem(slot) is not { } entry ? "-"
            : entry.item_id + (entry.quantity > 1 ? $"*{entry.quantity}" : "") + (entry.IsKnownToServer() ? "!" : "")));

    public static Vector2 At(ItemSlotPanel panel, int slot) => panel.GetSlotByIndex(slot)!.View.ScreenArea.Center;

    public Vector2 At(Vector3 point) => Camera.GetCam()!.ToScreen(point) is var pixel ? new Vector2(pixel.X, pixel.Y) : default;

    public void ClickAt(Vector2 pixel, Key button = Key.Mouse0, float thenWait = 0.35f)
    {
        InputFeed.MovePointer(pixel);
        Tap(button);
        Play(thenWait);
    }

    public void Choose(string row) => ClickAt(OpenRows.Single(one => one.Text == row).ScreenArea.Center);

    public void Drag(Vector2 from, Vector2 to, Action? onTheWay = null)
    {
        InputFeed.MovePointer(from);
        InputFeed.Press(Key.Mouse0);
        Frame();
        // A small move in a frame of its own comes before the jump to the target, so the press is
        // seen to turn into a drag. The callback runs while the button is still down.
        InputFeed.MovePointer(from + new Vector2(0, 20));
        Frame();
        InputFeed.MovePointer(to);
        Play(0.6f);
        onTheWay?.Invoke();
        InputFeed.Release(Key.Mouse0);
        Play(0.15f);
    }

    public void Type(params Key[] keys)
    {
        foreach (var key in keys)
        {
            // Each key is sent twice over: as a typed event and as a press and release, which
            // scripts polling Input can see.
            InputFeed.Type(new Typed(TypedKind.Key, key, KeyModifiers.None));
            Tap(key);
        }
    }

    /// <summary>Puts a chest down, walks there by a click, and waits until it is open.</summary>
    public StoragePanel OpenChest(string template = "chest")
    {
        var chest = Template.Get(template)!.Make(new Vector3(2, 0, 1));
        // The fixed id lets a chest opened later in the same world find the contents of an earlier
        // one.
        chest.Get<UniqueID>()!.SetUID("the chest");
        Click(chest.Position + new Vector3(0, 0.3f, 0));
        PlayUntil(StoragePanel.Get()!.IsFullyVisible, "the chest to open");
        return StoragePanel.Get()!;
    }
}
