using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests.Interface;

public class FocusTests
{
    [Fact]
    public void Keys_alone_get_through_a_form()
    {
        using var world = new InterfaceWorld();
        var clicked = "";
        var card = world.Canvas.AddCard(500).At(0, 0);
        var name = card.AddField("Name");
        card.AddRow(10, row =>
        {
            row.AddButton("Back", () => clicked += "back ").Growing();
            row.AddButton("Go", () => clicked += "go ", ButtonKind.Primary).Growing();
        });
        world.Frame();

        world.Type(Key.DownArrow);
        world.Type(Key.Return);
        world.Type(Key.LeftArrow);
        world.Type(Key.Space);
        world.Type(Key.UpArrow);
        world.Type("Ana");
        Assert.Equal("go back ", clicked);
        Assert.Equal("Ana", name.Text);
    }

    [Fact]
    public void A_button_over_the_world_leaves_the_keys_to_the_world_after_a_click()
    {
        using var world = new InterfaceWorld();
        var presses = 0;
        world.Canvas.AddButton("Wave", () => presses++).At(0, 0);
        world.Frame();

        world.Click(30, 30);
        world.Type(Key.Space);
        Assert.Equal(1, presses);
    }

    [Fact]
    public void A_key_that_is_held_turns_a_switch_once()
    {
        using var world = new InterfaceWorld();
        var toggle = world.Canvas.AddWidget<Toggle>();
        world.Frame();
        Focus.Set(toggle);

        world.Type(Key.Space);
        InputFeed.Type(new Typed(TypedKind.Key, Key.Space, KeyModifiers.None, IsRepeat: true));
        world.Frame();
        Assert.True(toggle.Value);
    }

    [Fact]
    public void A_dialog_keeps_the_keys_to_itself_and_gives_the_focus_back()
    {
        using var world = new InterfaceWorld();
        var answers = "";
        var card = world.Canvas.AddCard(500).At(0, 0);
        var leave = card.AddButton("Leave", () => answers += "behind ");
        world.Frame();
        Focus.Set(leave);

        Dialog.Ask(leave, "Leave?", "The tide is coming in.", "Leave", () => answers += "yes ");
        world.Play(0.3f);
        world.Click(250, 74);
        world.Type(Key.Return);
        world.Play(0.4f);
        Assert.Equal("yes ", answers);
        Assert.DoesNotContain(Find.All<Label>(), label => label.Text == "Leave?");
        Assert.True(leave.HasFocus);
    }

    [Fact]
    public void A_window_that_opens_over_the_focus_has_the_keys_until_it_is_gone()
    {
        using var world = new InterfaceWorld();
        var presses = 0;
        Focus.Set(world.Canvas.AddCard(500).At(0, 0).AddButton("Dig", () => presses++));

        var window = world.Canvas.AddCard(300).At(0, 0);
        world.Frame();
        world.Type(Key.Return);
        Assert.Equal(0, presses);

        window.Object.SetActive(false);
        world.Frame();
        world.Type(Key.Return);
        Assert.Equal(1, presses);
    }
}
