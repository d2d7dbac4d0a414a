/*
 * Checks how ScreenFrame opens, replaces and closes its screens, and where the keys go meanwhile.
 * AddScreen puts switched-off screens below the frame, RegisterAll makes them known, and after
 * that they are opened by the names of their classes. The small controllers at the end note the
 * payloads they receive.
 */
using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests.Interface;

public class ScreenTests
{
    [Fact]
    public void Windows_replace_each_other_and_panels_take_payloads()
    {
        using var world = new InterfaceWorld();
        var frame = world.Canvas.AddWidget<Widget>("Screens").Fill().Object.Add<ScreenFrame>();
        var shop = AddScreen<Shop>(frame);
        var receipt = AddScreen<Receipt>(frame);
        var chat = AddScreen<Chat>(frame);
        receipt.Closing = (_, _) => { };
        frame.RegisterAll();

        frame.OpenWindow("Shop", new Price(3));
        frame.ShowPanel("Chat", new Price(1));
        // The panel is already open, so the new payload has to reach it without closing it first.
        frame.ShowPanel("Chat", new Price(2));
        frame.OpenWindow("Receipt");
        Assert.Equal(("3 ", "1 2 "), (shop.Heard, chat.Heard));
        Assert.Equal((false, true, true), (shop.IsVisible, receipt.IsVisible, chat.IsVisible));

        // Its transition never ends, which holds up neither the shop nor the end of the window.
        Time.Scale = 0;
        frame.CurrentWindow!.Close();
        // The receipt had replaced the shop, which returns at once and does not wait for the
        // receipt to go.
        Assert.True(shop.IsVisible);
        world.Play(1.1f);
        Assert.False(receipt.Object.IsActive);
        frame.HideAllPanels();
        world.Play(0.3f);
        Assert.False(chat.Object.IsActive);

        // The error has to be announced before the call that raises it.
        world.ExpectError("no screen 'Cellar'");
        frame.OpenWindow("Cellar");
    }

    [Fact]
    public void What_fades_in_begins_unseen()
    {
        using var world = new InterfaceWorld();
        // No frame runs before alpha is read. A value above 0 would let the popup or toast flash
        // up before its fade.
        Assert.Equal((0, 0), (Popup.Open(world.Canvas).Alpha, Toasts.Show("+1 Carrot").Alpha));
    }

    [Fact]
    public void A_window_that_closes_leaves_the_keys_to_what_is_below_it()
    {
        using var world = new InterfaceWorld();
        var presses = 0;
        Focus.Set(world.Canvas.AddCard(500).AddButton("Dig", () => presses++));
        var frame = world.Canvas.AddWidget<Widget>("Screens").Fill().Object.Add<ScreenFrame>();
        var window = AddScreen<Shop>(frame).Get<Widget>()!;
        window.TakesKeys = true;
        window.AddButton("Buy", static () => { });
        frame.RegisterAll();
        frame.OpenWindow("Shop");
        world.Frame();

        frame.CurrentWindow!.Close();
        // Return comes straight after closing, while the window is still active and fading. It has
        // to press Dig, which had the focus before, and not Buy.
        world.Type(Key.Return);
        Assert.Equal(1, presses);
        Assert.True(window.Object.IsActive);
    }

    private static T AddScreen<T>(ScreenFrame frame) where T : ScreenController, new()
    {
        var screen = frame.Object.AddWidget<Panel>(typeof(T).Name).Sized(300, 200);
        // Switched off before the controller is added, so the screen stays hidden until the frame
        // opens it.
        screen.Object.SetActive(false);
        return screen.Object.Add<T>();
    }

    private sealed record Price(int Coins);

    private abstract class Hearing : ScreenController<Price>
    {
        public string Heard = "";

        protected override void OnPayload(Price payload) => Heard += payload.Coins + " ";
    }

    private sealed class Shop : Hearing
    {
        public override bool IsWindow => true;
    }

    private sealed class Receipt : Hearing
    {
        public override bool IsWindow => true;
    }

    /// <summary>
    /// Keeps the inherited IsWindow and is shown as a panel beside the windows.
    /// </summary>
    private sealed class Chat : Hearing;
}
