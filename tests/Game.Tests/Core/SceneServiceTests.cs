/*
 * Checks what a running scene does with sound, picture settings, hidden objects and the ground,
 * and on the side how levels are measured and texts are sorted. Tests that need a scene set up a
 * GameWorld, put in their objects through extras or beforehand, and then let time pass with Play.
 * Settings are made before Enter where the test asks whether a new scene picks them up. Sounds are
 * silent and exist only for their length.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Drawing;

namespace Quorrin.Game.Tests.Core;

public class SceneServiceTests
{
    /// <summary>
    /// 48,000 samples at 48,000 a second last one second. The click below, with 4,800, lasts a
    /// tenth of that.
    /// </summary>
    private static readonly Sound s_song = new("song", new short[48_000], 1, 48_000);
    private static readonly Sound s_click = new("click", new short[4_800], 1, 48_000);

    [Fact]
    public void One_sound_plays_on_each_channel()
    {
        using var world = new GameWorld().Enter();
        var audio = TheAudio.Get()!;
        audio.PlaySFX("player", s_song, 0.5f);
        // Without priority a sound doesn't replace the one already playing on its channel, so the
        // song must still be there. The same call with the default priority cuts it off.
        audio.PlaySFX("player", s_click, 0.5f, priority: false);
        Assert.Same(s_song, audio.GetChannel("player")!.Clip);

        audio.PlaySFX("player", s_click, 0.5f);
        audio.PlayMusic("music", s_song, 0.4f, loop: false);
        // After half a second the click of 0.1 seconds is over and the song of one second is not.
        // The 0.6 seconds below bring the total to 1.1, past its end.
        world.Play(seconds: 0.5f);
        Assert.False(audio.GetChannel("player")!.IsPlaying);
        Assert.True(audio.IsMusicPlaying("music"));

        world.Play(seconds: 0.6f);
        Assert.False(audio.IsMusicPlaying("music"));
    }

    [Fact]
    public void One_track_follows_the_other()
    {
        using var world = new GameWorld();
        var music = Path.Combine(world.Folder, "music");
        foreach (var track in (string[])["morning", "evening"]) Files.Replace(Path.Combine(music, $"{track}.wav"), HalfASecondOfSilence());
        Assets.Add(Bundle.Open(music));
        // The last name has no file, so the music must get past it without stopping.
        world.Rules.music_playlist = ["morning", "evening", "not recorded yet"];
        world.Enter();

        var played = new HashSet<string>();
        // Which track comes next isn't assumed, so there are up to 40 tries to hear both. Each
        // step of 0.6 seconds outlasts a track of 0.5.
        for (var i = 0; i < 40 && played.Count < 2; i++)
        {
            world.Play(seconds: 0.6f);
            world.PlayUntil(() => TheAudio.Get()!.IsMusicPlaying("music"), "the next track");
            played.Add(TheAudio.Get()!.GetMusicChannel("music")!.Clip!.Name);
        }

        Assert.Equal(2, played.Count);
    }

    private static byte[] HalfASecondOfSilence()
    {
        // Half a second is 4000 samples of two bytes each, so 8000 bytes.
        const int rate = 8000, bytes = rate / 2 * 2;
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        // The size of what follows this field: 8 bytes of names, 20 for the five numbers, 8 for
        // the data header, then the samples.
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        // Two fields of 16 bits share one number, the first in the low half: 1 | 1 << 16 is format
        // 1 with one channel, and 2 | 16 << 16 is two bytes per sample of 16 bits.
        foreach (var number in (int[])[16, 1 | 1 << 16, rate, rate * 2, 2 | 16 << 16]) writer.Write(number);   // 16 bits, one channel
        writer.Write("data"u8);
        writer.Write(bytes);
        writer.Write(new byte[bytes]);
        return file.ToArray();
    }

    [Fact]
    public void The_players_volumes_are_kept()
    {
        using var world = new GameWorld().Enter();
        var audio = TheAudio.Get()!;
        world.Game.sfx_volume = 0.5f;
        // The channel gets 0.8 × 0.5 = 0.4.
        audio.PlaySFX("craft", s_song, 0.8f);
        Assert.Equal(0.4f, audio.GetChannel("craft")!.Volume);

        world.Game.master_volume = 0f;
        world.Game.sfx_volume = 1f;
        // Brings the new volumes to a sound that is already playing. The master volume goes to the
        // speaker alone, so the channel stands at 0.8 × 1 although nothing can be heard.
        audio.RefreshVolume();
        Assert.Equal((0f, 0.8f), (Speaker.Volume, audio.GetChannel("craft")!.Volume));
    }

    [Theory]
    [InlineData("", false, true, false)]
    [InlineData("Medium", true, false, false)]
    [InlineData("Ultra", true, true, true)]
    public void The_graphics_level_holds_in_every_scene(string level, bool effects, bool bloom, bool shadows)
    {
        using var world = new GameWorld();
        Settings.Set(SettingsController.QUALITY_LEVEL_PARAMETTER, level);
        world.Add<SettingsController>();
        world.Enter(extras: () =>
        {
            new SceneObject("Effects").Add<PostProcessing>(post => post.Bloom = new());
            new SceneObject("Camera").Add<Camera>(camera => camera.IsMain = true);
            // The controller added before entering lives on, so one that comes with the scene must
            // give way. Single below checks that.
            new SceneObject("A second one").Add<SettingsController>();
        });

        // In the first case the object is switched off, and a plain search wouldn't find it.
        var post = Find.First<PostProcessing>(inactiveToo: true)!;
        Assert.Equal((effects, bloom, shadows), (post.Object.IsActive, post.Bloom!.IsOn, Cameras.Main!.HasShadows));
        Assert.Single(Find.All<SettingsController>());

        Settings.Set(SettingsController.QUALITY_LEVEL_PARAMETTER, "Ultra");
        // Changing the setting alone isn't enough here: the event is what tells the running scene
        // to follow.
        SettingsChangedEvent.Trigger();
        Assert.True(post.Object.IsActive && Cameras.Main!.HasShadows);
    }

    [Fact]
    public void What_the_player_has_switched_off_stays_off_in_every_scene()
    {
        using var world = new GameWorld();
        GameModels.OpenWorks();
        PictureSettings.SetLevel("Ultra");
        // Ultra would bring bloom, as the test above shows, so the player's own choice has to
        // outweigh the level. Occlusion, which nobody touched, still comes with it.
        PictureSettings.SetEffect(PictureSettings.Bloom, false);
        PictureSettings.SetEffect(PictureSettings.Grading, false);
        world.Add<SettingsController>();
        world.Enter(extras: () => Outdoors.Add());

        var post = Find.First<PostProcessing>()!;
        Assert.Equal((false, false, true), (post.Bloom!.IsOn, post.Grading!.IsOn, post.Occlusion!.IsOn));
        Assert.False(post.AutoExposure!.IsOn, "Only who wants it switches it on.");
    }

    [Theory]
    [InlineData(5, 4, 3, "Ultra")]
    [InlineData(20, 7, 3, "High")]
    [InlineData(60, 30, 9, "Low")]
    public async Task The_first_level_is_the_best_that_is_drawn_in_time(double ultra, double high, double medium, string found)
    {
        // "Low" has no time here, so measuring it would throw: it must be what remains when the
        // others are too slow. In these cases 7 milliseconds are quick enough and 9 are not.
        var milliseconds = new Dictionary<string, double> { ["Ultra"] = ultra, ["High"] = high, ["Medium"] = medium };
        Assert.Equal(found, await QualityFinder.Find(level => Task.FromResult(milliseconds[level])));
    }

    [Fact]
    public void A_hidden_object_stays_hidden()
    {
        using var world = new GameWorld().Enter(extras: AddDoor);
        UniqueID.GetByID("door")!.Get<UniqueID>()!.Hide();

        // Builds a new door with the same id. It can only know that it is hidden from what the
        // game has kept under that id.
        world.Enter(extras: AddDoor);
        var door = UniqueID.GetByID("door")!;
        Assert.False(door.IsActive);

        door.Get<UniqueID>()!.Show();
        Assert.True(door.IsActive);
    }

    private static void AddDoor() => new SceneObject("Door").Add<UniqueID>(id => id.unique_id = "door");

    [Fact]
    public void The_ground_is_felt_under_both_feet()
    {
        using var world = new GameWorld();
        AddBox(new Vector3(0, -0.5f, 0), Layers.Floor);
        var goat = AddBox(new Vector3(0, 0.5f, 0), Layers.Creature);

        // The goat's own box is on a layer of the mask too and must not count as ground. The
        // floor's top is at 0, which is 0.5 below the point asked about, hence -0.5. From height 3
        // a reach of 0.6 finds nothing.
        Assert.True(PhysicsTool.DetectGround(goat, new Vector3(0, 0.5f, 0), 0.6f, 0.3f, Layers.AllMask, out var distance, out var normal));
        Assert.Equal((-0.5f, Vector3.UnitY), (distance, normal));
        Assert.False(PhysicsTool.DetectGround(goat, new Vector3(0, 3, 0), 0.6f, 0.3f, Layers.AllMask, out _, out _));
        Assert.False(PhysicsTool.FindGroundPosition(Vector3.Zero, 5, 1 << Layers.Floor, out var top));
        Assert.Equal(Vector3.UnitY, top);
    }

    private static SceneObject AddBox(Vector3 at, int layer)
    {
        var box = new SceneObject("Box") { Position = at, Layer = layer };
        box.Add<BoxCollider>();
        return box;
    }

    [Theory]
    [InlineData("item2", "item10")]
    [InlineData("007", "7")]
    [InlineData("9", "10")]
    [InlineData("2024-05-01", "2024-11-01")]
    [InlineData("3", "three")]
    public void Texts_are_sorted_as_people_do(string first, string second)
    {
        // Compared both ways, since a sort needs opposite answers. "007" and "7" are equal as
        // numbers and still must have a fixed order.
        Assert.InRange(new NaturalSort().Compare(first, second), int.MinValue, -1);
        Assert.InRange(new NaturalSort().Compare(second, first), 1, int.MaxValue);
    }
}
