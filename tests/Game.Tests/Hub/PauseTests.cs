/*
 * Tests the pause menu on the island together with what it leads to: the backpack, saving and
 * loading, going home, a new game and the settings. Most tests enter the world through SignedIn,
 * act by key or caption, and then read the player, the save file or the menu. Tests of saving give
 * gold or position a new value after a save, so that the number found later tells which moment was
 * stored. Those about restarts open a second game on the folder of the first.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Analytics;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using static Quorrin.Game.Tests.Hub.SignedIn;

namespace Quorrin.Game.Tests.Hub;

public class PauseTests
{
    /// <summary>
    /// Looked up anew at each use, because a change of scene brings another panel.
    /// </summary>
    private static PausePanel Menu => PausePanel.Get()!;

    [Fact]
    public void Escape_closes_the_backpack_before_it_pauses_and_the_avatar_gets_its_controls_back()
    {
        using var game = new SignedIn().EnterWorld();
        (bool, bool) After(Key key)
        {
            game.Press(key);
            return (Player.IsControlsEnabled(), Menu.IsVisible());
        }

        Key[] keys = [Key.I, Key.Escape, Key.Escape, Key.I, Key.Escape, Key.Escape, Key.Return];
        Assert.Equal([(false, false), (true, false), (false, true), (false, true), (true, false), (false, true), (true, false)],
            keys.Select(After).ToList());
    }

    [Fact]
    public void Nothing_opens_over_an_island_that_is_still_loading()
    {
        using var game = new SignedIn().EnterWorld();
        Cameras.IsCovered = true;
        game.Press(Key.Escape);
        game.Press(Key.I);
        // An open menu or backpack would have switched the controls off, as the test above shows,
        // so enabled controls mean that neither key did anything.
        Assert.True(Player.IsControlsEnabled());

        Cameras.IsCovered = false;
        game.Press(Key.Escape);
        Assert.True(Menu.IsVisible());
    }

    [Fact]
    public void The_backpack_looks_at_the_avatar_from_the_side_where_the_camera_was()
    {
        using var game = new SignedIn().EnterWorld();
        game.World.Play(1);
        game.Press(Key.I);
        game.World.Play(1);
        // The camera is on the negative Z side, and a forward Z below -0.9 means that the avatar
        // faces that way to within about 26 degrees.
        Assert.True(Cameras.Main!.Position.Z < -2 && Player.Transform.Forward.Z < -0.9f);
    }

    [Theory]
    [InlineData(200, SceneNameConfig.MENU_MOBILE_SCENE)]
    [InlineData(503, SceneNameConfig.MENU_MOBILE_SCENE)]
    [InlineData(401, SceneNameConfig.LOGIN_SCENE)]
    public void Leaving_twice_leaves_once_and_saves(int status, string scene)
    {
        using var game = new SignedIn().EnterWorld();
        var changes = new List<string>();
        EventBus.Listen<SceneChangeEvent>(change => changes.Add(change.NewSceneName));
        Player.Data.gold = 31;
        game.Press(Key.Escape);
        game.Server.Answer("/account", status, """{"id":"ana"}""");
        if (status != 200) game.World.ExpectError("No error");

        Menu.OnClickYes();
        // The second press comes while the first is still waiting for the account. The list of
        // scene changes must hold one entry all the same.
        Menu.OnClickYes();
        game.World.PlayUntil(() => Scenes.ActiveName == scene, scene);
        Assert.Equal([scene], changes);
        // Read from the file and not from memory, so the gold must really have been written before
        // the scene changed, whatever the server answered.
        Assert.Equal(31, SaveSystem.LoadFile(game.World.Game.filename)!.GetPlayerCharacter("ana").gold);
    }

    [Fact]
    public void The_game_saves_itself_but_not_after_the_player_has_fainted()
    {
        using var game = new SignedIn().EnterWorld();
        Player.Data.gold = 5;
        Player.Position = new Vector3(3, 0, 4);
        // Sixty-one frames of one second each, long enough for the game to save by itself once
        // with 5 gold.
        for (var second = 0; second < 61; second++) game.World.Frame(1);

        Player.Data.gold = 9;
        Player.Position = Vector3.Zero;
        // From here on the player is down. The same 61 seconds pass again, and a save in that time
        // would replace 5 with 9 and spoil the last good state.
        Player.Get<PlayerCharacterCombat>()!.TakeDamage(500);
        for (var second = 0; second < 61; second++) game.World.Frame(1);
        Assert.True(Shows("You fainted"));

        game.Press(Key.Return);
        game.World.PlayUntil(() => PlayerCharacter.GetFirst() is { Data.gold: 5 } player && !player.IsDead(), "the game as it was saved");
        Assert.Equal(new Vector3(3, 0, 4), SpawnPoint.Take());
    }

    [Fact]
    public void Who_faints_and_goes_home_keeps_the_last_good_save_and_comes_back_where_the_visit_ended()
    {
        using var game = new SignedIn().EnterWorld();
        Player.Data.gold = 5;
        TheGame.Get()!.Save();
        Player.Data.gold = 9;
        Player.Position = new Vector3(3, 0, 4);
        Player.Get<PlayerCharacterCombat>()!.TakeDamage(500);
        game.World.Play(3);
        Assert.True(Shows("You fainted"));

        game.EnterHub();
        // Even a save asked for directly must not write the 9 gold of the fainted player over the
        // 5.
        TheGame.Get()!.Save();
        Assert.Equal(5, SaveSystem.LoadFile("player_ana")!.GetPlayerCharacter("ana").gold);
        // This place was reached after the save, so it can only come from the end of the visit and
        // not from the file.
        Assert.Equal(new Vector3(3, 0, 4), Home.SpawnPosition);
    }

    [Fact]
    public void Loading_leads_to_the_saved_place_on_the_island_also_after_a_look_into_the_map_editor()
    {
        using var game = new SignedIn().EnterWorld();
        Player.Position = new Vector3(3, 0, 4);
        Scenes.Add<Editor>(SceneNameConfig.MAP_EDITOR_SCENE);
        SceneNav.Leave(SceneNameConfig.MAP_EDITOR_SCENE);
        game.World.Play(1);
        TheGame.Get()!.Save();
        // The save was made in the editor but has to name the island, or loading would lead back
        // into the editor.
        Assert.Equal(SceneNameConfig.METAVERSE_SCENE, game.World.Game.current_scene);

        game.World.Game.current_scene = SceneNameConfig.MAP_EDITOR_SCENE;   // as older saves have it
        game.EnterHub().EnterWorld();
        TheGame.Load();
        game.World.Frame();
        Assert.Equal((SceneNameConfig.METAVERSE_SCENE, new Vector3(3, 0, 4)), (Scenes.ActiveName, SpawnPoint.Take()));
    }

    [Fact]
    public void A_new_game_begins_at_the_entrance_of_the_village()
    {
        using var game = new SignedIn();
        // The x of 9 differs from start_x on purpose: a new game must begin at the start values
        // and not at the account's last place.
        game.Server.Answer("/account", 200, """{"id":"ana","x":9,"start_x":60,"start_y":1.5,"start_z":38}""");
        game.EnterHub().EnterWorld();
        Player.Position = new Vector3(3, 0, 4);
        game.Press(Key.Escape);

        game.Click("New game");
        game.Click("New game");
        game.World.PlayUntil(() => !Menu.IsVisible(), "the new game");
        Assert.Equal(new Vector3(60, 1.5f, 38), SpawnPoint.Take());
    }

    /// <summary>
    /// Holds just enough for TheGame to save from inside a scene that is marked as the map editor.
    /// </summary>
    private sealed class Editor : Scene
    {
        protected override void Build()
        {
            Add("Switches").Add<TheGameplay>().isMapEditorScene = true;
            Add<TheData>("Data");
            Add<TheGame>("Game");
        }
    }

    /// <summary>
    /// A volume of 0.05 already counts as off, so the click turns it up to 1. From 0.5 the click
    /// goes down to 0.
    /// </summary>
    [Theory]
    [InlineData(0.05f, "Sound is off", 1f)]
    [InlineData(0.5f, "Sound is on", 0f)]
    public void The_sound_button_is_heard_at_once(float before, string text, float after)
    {
        using var game = new SignedIn().EnterWorld();
        game.World.Game.master_volume = before;
        game.Press(Key.Escape);
        game.Click("Settings");
        Assert.Equal(before, Menu.settings.volumeSlider.Value);

        game.Click(text);
        Assert.Equal((after, after), (Speaker.Volume, Menu.settings.volumeSlider.Value));
    }

    [Fact]
    public void The_picture_is_the_same_after_a_restart()
    {
        // Without a PostProcessing in the scene this gives the default, all false and a zero size,
        // which cannot equal the chosen picture.
        static (bool, bool, bool, Vector2) Picture() => Find.First<PostProcessing>() is PostProcessing effects
            ? (effects.Occlusion!.IsOn, effects.Bloom!.IsOn, Cameras.Quality.HasMirror, Window.Size)
            : default;

        var chosen = (true, false, true, new Vector2(1600, 900));
        string folder;
        using (var game = new SignedIn())
        {
            folder = game.World.Folder;
            game.World.Add<SettingsController>();
            game.EnterWorld().Press(Key.Escape);
            game.Click("Settings");
            Menu.settings.qualityDropdown.Value = 2;
            Menu.settings.bloomToggle.Value = false;
            var sizes = Menu.settings.resolutionDropdown;
            sizes.Value = Menu.settings.resolutions.IndexOf((1600, 900));
            Assert.Equal(chosen, Picture());

            // A size that the player could get by dragging the window's edge. The dropdown must
            // show it although it is not one of the usual choices.
            Window.SetSize(1311, 744);
            Assert.Equal("1311 x 744", sizes.Options[sizes.Value]);
            // The index is searched for again, since the odd size may have shifted the list. This
            // choice is the last one, so it is what the restart must bring back.
            sizes.Value = Menu.settings.resolutions.IndexOf((1600, 900));
        }

        using var again = new SignedIn(folder: folder);
        // Called before the world is entered, because the window's size is applied apart from the
        // settings that the scene's effects read.
        PictureSettings.ApplyToWindow();
        again.World.Add<SettingsController>();
        again.EnterWorld();
        Assert.Equal(chosen, Picture());
    }

    [Fact]
    public void Settings_are_reached_changed_and_left_with_keys_alone()
    {
        using var game = new SignedIn();
        game.World.Add<SettingsController>();
        game.EnterWorld().Press(Key.Escape);
        var settings = Menu.settings;
        void Press(params Key[] keys) => Array.ForEach(keys, game.Press);
        void Reach(Widget widget)
        {
            // Stops after 20 steps, so a widget that Tab cannot reach fails the test instead of
            // hanging it.
            for (var step = 0; step < 20 && Focus.Current != widget; step++) Press(Key.Tab);
            Assert.Same(widget, Focus.Current);
        }

        Press([.. Enumerable.Repeat(Key.DownArrow, 5), Key.Return, Key.RightArrow, Key.Return]);
        var quality = settings.qualityDropdown.Value;
        Reach(settings.qualityDropdown);
        Press(Key.Return, Key.DownArrow, Key.Return);
        Assert.Equal(quality + 1, settings.qualityDropdown.Value);

        var hasBloom = settings.bloomToggle.Value;
        Reach(settings.bloomToggle);
        Press(Key.Return);
        Reach(settings.volumeSlider);
        Press(Key.LeftArrow, Key.Escape);
        Assert.Equal((!hasBloom, true), (PictureSettings.IsOn(PictureSettings.Bloom), Speaker.Volume < 1));
        // Escape must give the focus back to the button that opened the settings, or a player
        // without a mouse would lose their place.
        Assert.Equal((false, "Settings"), (settings.IsOpen, (Focus.Current as Button)?.Text));
    }

    [Fact]
    public void A_friends_code_can_be_tried_until_it_is_accepted()
    {
        using var game = new SignedIn().EnterWorld();
        game.Press(Key.Escape);
        game.Click("Settings");
        game.WaitFor("Total Referral: 2");
        game.Click("Copy code");
        Assert.Equal("KETTLE", Clipboard.Text);

        game.World.ExpectError("Nobody has this code");
        game.Server.Answer("/update_ref_code", 404, """{"message":"Nobody has this code"}""");
        game.Click("Enter a friend's code");
        InputFeed.Type("TEAPOT");
        game.Press(Key.Return);
        game.World.PlayUntil(() => Menu.settings.panelErr.Object.IsActive, "the refusal");
        game.WaitFor("Nobody has this code");
        // Backspace turns "TEAPOT" into "TEAPO" only if the refusal left both the text and the
        // focus in the field.
        game.Press(Key.Backspace);
        Assert.Equal("TEAPO", Menu.settings.valueRefCode.Text);

        Menu.settings.Close();
        Menu.settings.Open();
        game.Click("Enter a friend's code");
        // Closing the settings, unlike a refusal, throws the half-entered code away.
        Assert.Equal("", Menu.settings.valueRefCode.Text);

        InputFeed.Type("TEAPOT");
        game.World.Frame();
        game.Server.Answer("/update_ref_code", 200, "{}");
        game.Click("Send");
        game.WaitFor("Your friend's code is accepted");
        // Once a code is accepted, both the field and the button that leads to it are gone, so no
        // second code can be entered.
        Assert.False(Menu.settings.buttonEnterRefcode.Object.IsActive || Menu.settings.panelEnterRefCode.Object.IsActive);
        Assert.Contains(game.Server.Asked, line => line.Contains("TEAPOT"));
    }
}
