/*
 * Works the editor's menus with keys and pointer and checks the marked buttons, the shown texts
 * and the loading of a fetched file. Each test opens an EditorWorld and reads the result from the
 * live scene objects, not from the menus' own records. Local functions gather that state into
 * strings or tuples, so that one comparison covers both what should be there and what should not.
 */
using KorvelEngine;
using KorvelEngine.Editor;
using KorvelEngine.Editor.Menus;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using static Quorrin.Game.Tests.MapEditing.EditorWorld;

namespace Quorrin.Game.Tests.MapEditing;

public class EditorMenuTests
{
    [Fact]
    public void The_menus_mark_one_choice_by_click_or_key_and_name_what_the_pointer_rests_on()
    {
        using var world = new EditorWorld().Open();
        var textBox = Find.First<TextBox>()!;

        world.Tap(Key.Digit4);
        PointAt("Hut");
        world.Tap(Key.Mouse0);
        world.Play(3);
        Assert.Equal(("Houses Hut", "Hut"), (ListMarked(), textBox.Text));

        // Resting on the ground instead of a button empties the text box.
        world.PointAt(95, 18);
        Assert.Equal("", textBox.Text);
        world.Tap(Key.Digit3);
        // A key names its choice in the text box although the pointer is elsewhere. Three seconds
        // later that name is gone, whereas the name of a button under the pointer was still there
        // after the same wait.
        Assert.Equal(("Paths Earth", "Earth"), (ListMarked(), textBox.Text));
        world.Tap(Key.Digit4);
        world.Play(3);
        // Houses comes back with Hut, the entry clicked earlier, and not with its first one.
        Assert.Equal(("Houses Hut", ""), (ListMarked(), textBox.Text));

        // As one row, the catalogue still takes clicks.
        var houses = Find.First<UISubMenu>()!;
        houses.CreateButtons();
        houses.SetButtonLocation();
        houses.UpdateScreenInGame();
        world.Frame();
        // One distinct Y among the buttons means that they stand in a single row.
        Assert.Single(houses.subButtons.Select(button => button.Get<Widget>()!.ScreenArea.Y).Distinct());
        PointAt("Cottage");
        world.Tap(Key.Mouse0);
        Assert.Equal("Houses Cottage", ListMarked());

        // So do the names below the pictures.
        InputFeed.MovePointer(Find.All<Label>().Single(label => label.Text == "Blue cottage").ScreenArea.Center);
        world.Frame();
        world.Tap(Key.Mouse0);
        Assert.Equal("Houses Blue cottage", ListMarked());

        // The frame lets the interface notice the pointer before a click follows.
        void PointAt(string name)
        {
            InputFeed.MovePointer(Find.All<UIHover>().Single(button => button.name == name).buttonPrefab.bgImage.ScreenArea.Center);
            world.Frame();
        }

        // A button counts as marked if its look is swapped or the hover picture hangs under its
        // background. The menu sorts before its entry, giving "Houses Hut". A second mark left
        // behind would lengthen the string and fail the comparison.
        static string ListMarked() => string.Join(' ', Find.All<UIHover>().OrderBy(button => button.subbutton)
            .Where(button => button.buttonPrefab is var parts && (parts.IsSwapped || parts.hover?.Parent == parts.bgImage.Object))
            .Select(button => button.name));
    }

    [Fact]
    public void After_a_change_of_language_every_text_is_as_if_the_editor_had_been_opened_in_it()
    {
        using var world = new EditorWorld();
        GameContent.OpenLanguages();
        var sign = Array.FindIndex(Catalogues.Get().Prop, prop => prop.name == "sign_farm");
        // The sign adds a text that stands in the world, so the change of language is tested
        // beyond the interface.
        world.Things.Add(new() { _id = "sign", itemType = "Prop", subState = sign, x = 416, y = -3, z = 104, isExisting = true });
        var english = Read();
        Assert.Contains("Farm", english);
        Languages.Selected = Languages.All[1];
        // The texts are listed before Read opens the editor again. Comparing the two lists shows
        // whether a text kept its old language.
        var changed = ListTexts();
        Assert.NotEqual(english, changed);
        Assert.Equal(Read(), changed);

        List<string> Read()
        {
            world.Open();
            world.Tap(Key.Digit4);
            // Waits for the label with the number of cells, without which the lists could differ
            // by timing alone.
            world.PlayUntil(() => Find.All<Label>().Exists(label => label.Text.Contains("2000")), "the number of cells");
            return ListTexts();
        }

        List<string> ListTexts()
        {
            // The text box names a button only when the pointer comes to it.
            world.PointAt(95, 18);
            InputFeed.MovePointer(Find.All<UIHover>().Single(button => button.name == "Cottage").buttonPrefab.bgImage.ScreenArea.Center);
            world.Play(3);
            var texts = Find.All<Label>().Select(label => label.Text).Concat(Find.All<Button>().Select(button => button.Text));
            return [.. texts.Concat(Find.All<WorldText>().Select(sign => sign.Text)).Order()];
        }
    }

    [Fact]
    public void A_fetched_island_file_is_loaded_and_closes_its_dialog()
    {
        using var world = new EditorWorld().Open();
        world.Choose(State.Path, "earth");
        world.Click(95, 18);
        world.Save();
        world.Click(95, 18, key: Key.Mouse1);
        var mask = InfoHolder.GetTexture()!.Picture!;
        // The red channel of the mask is 1 where a path lies and 0 where it was taken away, so it
        // shows whether loading also redraws the ground.
        Assert.Equal(0, mask[95, 18].R);

        // A failed fetch closes the dialog too, but leaves the ground as it was.
        Assert.Equal(("could not open file", State.Ground), Fetch(SavedIsland.Path + ".missing"));
        Assert.Equal(("successfully loaded file", State.Path), Fetch(SavedIsland.Path));
        Assert.Equal(1, mask[95, 18].R);

        (string, State) Fetch(string path)
        {
            // The button sits in a window inside the dialog, and it is the outermost object that
            // has to be closed.
            var dialog = new SceneObject("Dialog");
            var fetcher = new SceneObject("Button", new SceneObject("Window", dialog)).Add<LoadWebGL>();
            // The path becomes a file URI, so the routine fetches from disk as it would from an
            // address.
            fetcher.StartRoutine(() => fetcher.OutputRoutine(new Uri(path).AbsoluteUri));
            world.PlayUntil(() => !dialog.IsActive, "the file");
            return (world.Message, At(95, 18).state);
        }
    }
}
