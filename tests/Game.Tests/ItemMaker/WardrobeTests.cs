/*
 * Clicks through the item maker's screens in a StudioWorld and checks what is chosen, worn,
 * painted, deleted or photographed. Most tests start by putting files in place, through
 * SaveModelSystem or the local Store, and then restart a named screen so that it reads them. A
 * further restart shows what was really kept on disk and not only in memory. Pictures are told
 * apart by their width, which WornOnHead reads back from the material on the head. The world
 * belongs to one test instance and is disposed with it, while the pictures are shared.
 */
using KorvelEngine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Engine.Storage;
using Quorrin.ItemMaker;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.ItemMaker;

public sealed class WardrobeTests : IDisposable
{
    /// <summary>
    /// The index is one less than the width: s_pngs[2] is 3 wide, so a worn width of 3 means the
    /// third picture.
    /// </summary>
    private static readonly byte[][] s_pngs = [.. Enumerable.Range(1, 4).Select(width => StudioWorld.Png(Color.White, width))];

    private readonly StudioWorld _world = new("");

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Every_model_of_the_catalogue_can_be_chosen_and_the_choice_is_there_after_a_restart()
    {
        _world.Restart("Model Selection");
        var models = Find.First<ModelManager>()!;
        // A kind opens on its first model, which the walk below relies on.
        Assert.Same(models.modelsOfType[0], models.modelPrefab);
        foreach (var kind in Enum.GetValues<ModelType>().Reverse())
        {
            _world.Click(StudioScreen.NameOf(kind));
            Assert.True(models.modelsOfType.Count >= 3);
            // From the first model, "Previous model" has to wrap round to the last. With three
            // models the clicks give 2, 1, 0, so the reversed list meets each one and ends where
            // it began.
            foreach (var model in models.modelsOfType.AsEnumerable().Reverse())
            {
                _world.Click("Previous model");
                Assert.Same(model, models.modelPrefab);
                Assert.Equal(512, model.material.MainTexture!.Width);
            }
        }

        _world.Click("Pets");
        _world.Click("Dog");
        _world.Click("Back");
        _world.Restart("Model Selection");
        // Two choices are lit, the kind and the model within it. Sorting the names makes the check
        // independent of the order in which the buttons are found.
        Assert.Equal(["Dog", "Pets"], Find.All<Choice>().Where(choice => choice.IsLit).Select(choice => choice.Name).Order());
    }

    [Fact]
    public void What_was_worn_and_deleted_is_the_same_after_a_restart()
    {
        // The metallic values run beside the pictures, so width 3 goes with 0.2. A deletion that
        // took only one of the two would show as a wrong pair.
        SaveModelSystem.SaveTexturesOfModelEditNew("bear_hood", [.. s_pngs], [0, 0.1f, 0.2f, 0.3f], [0, 0, 0, 0]);
        _world.Restart("Model Selection");
        _world.Click("Try on");
        _world.Click("Bear hood");
        Assert.False(_world.Wardrobe.Hair.IsActive);

        // Nothing has been picked yet, so this tries to delete the texture at index 0, which is
        // refused.
        _world.Click("Delete texture");
        Assert.True(_world.Shows("The original texture can't be deleted"));
        // "Texture 1" is index 1, after the undeletable one. Widths 1, 2, 3, 4 become 1, 3, 4 and
        // index 1 now holds width 3. Deleting "Texture 2" then takes width 4, and the choice falls
        // back to width 3.
        Delete("Texture 1", thenWears: (3, 0.2f));
        Delete("Texture 2", thenWears: (3, 0.2f));
        _world.Click("Outfits");
        _world.Click("Raincoat");
        _world.Click("Back");

        _world.Restart("Wardrobe");
        Assert.Equal((3, 0.2f), WornOnHead());
        Assert.Equal(["Texture 1"], Find.All<SelectTexture>().Where(button => button.Get<Choice>()!.IsLit).Select(button => button.Name));
        Assert.Equal([s_pngs[0], s_pngs[2]], _world.Wardrobe.currentModel.bytesLoad);
        Assert.NotNull(Find.Object("raincoat"));
        Assert.Null(Find.Object("jeans"));
        // Dressing the player must not write the worn texture into the material of the catalogue's
        // model.
        Assert.Null(GameModels.Get("bear_hood")!.Materials[0].MainTexture);
    }

    [Fact]
    public void Painting_goes_on_from_the_chosen_texture_and_the_new_one_takes_its_place_also_where_it_is_worn()
    {
        // Index 1 is the green picture, so finding 00FF00 on the model proves that painting
        // started from "Texture 1" and not from the white one.
        SaveModelSystem.SaveTexturesOfModelEditNew("straw_hat", [s_pngs[0], StudioWorld.Png(new Color(0, 1, 0))], [0, 0.5f], [0, 0]);
        _world.Restart("Wardrobe");
        _world.Click("Texture 1");
        _world.Click("Back");

        _world.Restart("Model Selection");
        _world.Click("My textures");
        _world.Click("Texture 1");
        _world.Click("Paint");
        _world.Play(0.1f);
        Assert.Equal("00FF00", _world.ColorAt(StudioWorld.OnModel(0, 0.1f)));
        // Loading a texture into the painter must not count as paint.
        Assert.False(_world.Painter.HasUnsavedPaint);

        _world.Drag(StudioWorld.OnModel(0, 0.1f));
        _world.Click("Replace");
        _world.Click("Texture 1");
        _world.Click("Replace it");
        _world.PlayUntil(() => !_world.Painter.HasUnsavedPaint, "the painting in the list");
        // Replacing keeps the count at two; adding would have made three.
        Assert.Equal(2, _world.Painter.Model.Textures.Count);

        _world.Restart("Wardrobe");
        // The head was left wearing "Texture 1" in the Wardrobe. It now shows the painted picture,
        // 2048 wide, with the 0.5 that belonged to the replaced entry.
        Assert.Equal((2048, 0.5f), WornOnHead());
    }

    [Fact]
    public void A_locked_file_keeps_its_paintings_and_takes_a_new_one_once_it_can_be_read()
    {
        _world.ExpectError("can't be read now");
        _world.ExpectError("can't be written");
        SaveModelSystem.SaveTexturesOfModelEditNew("straw_hat", [.. s_pngs], [0, 0, 0, 0], [0, 0, 0, 0]);
        // FileShare.None shuts out other handles for the length of this one restart. The lock is
        // gone before the painting is saved, so the save has to find the four older pictures again
        // instead of writing a list without them.
        using (new FileStream(StudioWorld.PathOf("TextureEdit/straw_hat/texturesave"), FileMode.Open, FileAccess.Read, FileShare.None))
            _world.Restart("Model Selection");

        _world.Click("Paint");
        _world.Play(0.1f);
        _world.Drag(StudioWorld.OnModel(0, 0.1f));
        _world.Click("Save");
        _world.PlayUntil(() => !_world.Painter.HasUnsavedPaint, "the painting in the list");
        // The four older pictures come first and unchanged; the new one follows them.
        Assert.Equal(s_pngs, SaveModelSystem.LoadTexturesOfModelEditNew("straw_hat")!.GetByteDataSave().Take(4));
    }

    [Fact]
    public void Older_short_and_damaged_files_lose_nothing_and_stop_nobody()
    {
        // The empty picture in the middle is dropped together with its metallic value 1, which
        // leaves [0, 0.5] below. The other records hold too few entries or indices out of range,
        // and the last file is no record at all.
        Store("TextureEdit/straw_hat/texturesave",
            new TextureDataSave { byteSave = [s_pngs[0], [], s_pngs[2]], metallicValues = [0, 1, 0.5f] });
        Store("maintextures/filesave", new MainTexsOfModelsData { bytesDataSave = [s_pngs[0], s_pngs[2]] });
        Store("IndexTextureOfModels/filesave2", new IndexTextureData { indexTextureOfModelData = [9, 1] });
        Store("modelcreate/modelcreatetype", new ModelsCreateData([0, 99, -1], isEquipSet: false));
        Store("saveIndexModel/filesave", new ModelDataSave { indexData = 500, indexButtonData = 40, modelTypeData = "Pet" });
        Files.Replace(StudioWorld.PathOf("TextureEdit/cap/texturesave"), "torn");

        _world.Restart("Model Selection");
        Assert.Equal(0, Find.First<ModelManager>()!.index);
        _world.Click("Try on");

        Assert.Equal((3, 0f), WornOnHead());
        Assert.Equal([0, 0.5f], SaveModelSystem.LoadTexturesOfModelEditNew("straw_hat")!.GetMatellicValues());
        Assert.Equal(ModelCatalogue.Models.Count, SaveModelSystem.LoadMainTexsOfModelsNew("maintextures")!.GetBytesData().Count);
        // An unreadable file is set aside under a new name with its content intact, and the model
        // starts again with a single texture.
        Assert.Equal("torn", File.ReadAllText(StudioWorld.PathOf("TextureEdit/cap/texturesave.damaged")));
        Assert.Single(SaveModelSystem.LoadTexturesOfModelEditNew("cap")!.GetByteDataSave());
    }

    [Fact]
    public void One_pose_plays_at_a_time_and_a_square_photo_is_saved_where_the_player_says()
    {
        _world.Restart("Wardrobe");
        _world.Click("Pose and photo");
        var animator = Find.First<PosesManager>()!.animatorController;
        // Clicking the pose that is already playing ends it, hence "Idle" for the second click on
        // Pose012.
        foreach (var (click, state) in ((string, string)[])[("Pose002", "Pose002"), ("Pose012", "Pose012"), ("Pose012", "Idle")])
        {
            _world.Click(click);
            _world.Play(1);
            Assert.Equal(NameHash.Of(state), animator.GetState(0).Hash);
        }

        _world.ChosenFile = StudioWorld.PathOf("me.png");
        _world.Click("Wide or square");
        _world.Click("Shutter");
        _world.Play(1);
        InputFeed.Type(new Typed(TypedKind.Key, Key.Escape, KeyModifiers.None));
        _world.Play(0.1f);
        Assert.True(Find.First<CameraPhoto>()!.panel.IsActive && _world.Shows("Discard this photo?"));
        _world.Click("Discard");
        Assert.False(Find.First<CameraPhoto>()!.panel.IsActive);

        _world.Click("Shutter");
        _world.Play(1);
        var file = _world.ChosenFile;
        // A null file stands for a player who gives up the file window. The photo must stay on its
        // panel so that it can still be saved.
        _world.ChosenFile = null;
        _world.Click("Save photo");
        _world.PlayUntil(() => Find.First<CameraPhoto>()!.panel.IsActive, "the photo that was not saved");
        _world.Play(1);
        _world.ChosenFile = file;
        _world.Click("Save photo");
        _world.PlayUntil(() => File.Exists(file), "the photo");

        var photo = Texture.FromPngLazily(File.ReadAllBytes(file))!;
        Assert.Equal((2160, 2160), (photo.Width, photo.Height));
    }

    /// <summary>
    /// Writes a record straight to its file without going through SaveModelSystem, so a test can
    /// store lists that are too short or values out of range.
    /// </summary>
    private static void Store(string file, object record) =>
        Files.Replace(StudioWorld.PathOf(file), new ObjectGraph("Older", record.GetType()).ToBytes(record));

    /// <summary>The width of the texture tells which one it is.</summary>
    private (int Width, float Metallic) WornOnHead()
    {
        var material = _world.Wardrobe.modelPrefab[(int)ModelType.Head].GetBelow<Renderer>()!.Material;
        return (material.MainTexture!.Width, material.GetNumber("_Metallic"));
    }

    /// <summary>
    /// The click on the texture chooses it, the next asks, and "Delete" confirms. What is worn is
    /// checked at once, before a restart could put it right.
    /// </summary>
    private void Delete(string texture, (int, float) thenWears)
    {
        _world.Click(texture);
        _world.Click("Delete texture");
        _world.Click("Delete");
        Assert.Equal(thenWears, WornOnHead());
    }
}
