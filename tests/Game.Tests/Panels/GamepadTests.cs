/*
 * Drives the item bar with a simulated gamepad and checks where the selection lands, what an
 * item's menu offers and when the stick walks the avatar again. xUnit creates a new instance for
 * each test case, so the constructor gives each one its own world, navigation that enters at the
 * bar, and pad. Dispose releases the pad before the world it was built on.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Interface;

namespace Quorrin.Game.Tests.Panels;

public sealed class GamepadTests : IDisposable
{
    private readonly ItemWorld _world = new();
    private readonly TestGamepad _pad;
    private readonly KeyControlsUI _navigation;

    public GamepadTests()
    {
        _navigation = _world.Screen.Object.Add<KeyControlsUI>();
        _navigation.default_down = _world.Bar;
        _pad = new TestGamepad(_world);
    }

    public void Dispose()
    {
        _pad.Dispose();
        _world.Dispose();
    }

    [Theory]
    [InlineData(GamepadButton.East)]
    [InlineData(GamepadButton.Up)]
    [InlineData(GamepadButton.RightShoulder)]
    public void The_pad_leads_into_the_item_bar_and_round_it_and_a_way_out_gives_the_stick_back(GamepadButton wayOut)
    {
        // Down enters at slot 0, and Left from there goes round the end to index 9.
        Tap(GamepadButton.Down, GamepadButton.Left);
        Assert.Equal(9, _navigation.GetSelectedIndex());

        _pad.Tap(wayOut, () => Assert.False(PlayerControls.Get()!.IsPressJump()));
        _pad.TipLeftStick(0, 1);
        _world.Play(0.5f);
        Assert.False(_navigation.IsPanelFocus());
        Assert.True(_world.Player.Position.Z > 0.5f);
    }

    [Fact]
    public void An_items_menu_offers_its_merge_action_only_while_a_fitting_thing_is_in_reach()
    {
        _world.Fill(_world.Own, "- bottle");
        Tap(GamepadButton.Down, GamepadButton.Right, GamepadButton.North);
        Assert.Contains("Drop", _world.Menu);
        Assert.DoesNotContain("Fill", _world.Menu);

        Tap(GamepadButton.East);
        Assert.False(Focus.IsInWindow);
        // The well is the only thing added between the two menus. Down and South now reach the
        // bottle in slot 1 without Right, so the bar is re-entered where it was left.
        Template.Get("well")!.Make(new Vector3(0, 0, 1.3f));
        Tap(GamepadButton.Down, GamepadButton.South);
        Assert.StartsWith("Fill", _world.Menu);

        Tap(GamepadButton.South);
        _world.Play(2);
        Assert.Contains("water", ItemWorld.Read(_world.Own));
    }

    [Fact]
    public void Links_that_lead_round_through_hidden_panels_leave_the_ring_where_it_is()
    {
        // The links 0 → chest → pot → chest form a loop of hidden slots, so the search has to end
        // without a target and stay at 0.
        UISlot chest = StoragePanel.Get()!.slots[0], pot = MixingPanel.Get()!.slots[0];
        _world.Bar.slots[0].right = chest;
        pot.right = chest;
        chest.right = pot;
        Tap(GamepadButton.Down, GamepadButton.Right);
        Assert.Equal(0, _navigation.GetSelectedIndex());

        // Now the chain has an exit: 0 → chest → pot → 5.
        pot.right = _world.Bar.slots[5];
        Tap(GamepadButton.Right);
        Assert.Equal(5, _navigation.GetSelectedIndex());
    }

    private void Tap(params GamepadButton[] buttons)
    {
        foreach (var button in buttons)
        {
            _pad.Tap(button);
            _world.Play(0.3f);
        }
    }
}
