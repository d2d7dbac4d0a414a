/*
 * Runs the map editor against a scripted master server whose shared island is a Meadow, and turns
 * points on the island into pointer moves, key presses and frames. The constructor registers
 * models, templates, the scene and the server's answers; Open has to follow before Map or Editor
 * is used. Frames are run after each input, so that the editor has seen it before the next one.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using KorvelEngine.Game;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.MapEditing;

/// <summary>The real map editor on flat lawn, worked with mouse and keys.</summary>
internal sealed class EditorWorld : TestWorld, IDisposable
{
    public readonly ScriptedMaster Master = new();
    public EditorWorld()
    {
        GameModels.OpenWorks();
        GameTemplates.Register();
        Scenes.Add<MapEditorScene>(SceneNameConfig.MAP_EDITOR_SCENE);
        Meadow = new(Master);
    }

    /// <summary>What the master server has.</summary>
    public Meadow Meadow { get; }

    public List<MongoMapObject> Things => Meadow.Things;

    public static MakeGrid Map => MakeGrid.current!;
    public static EditorHub Editor => EditorHub.Get();

    /// <summary>The last one.</summary>
    public string Message { get; private set; } = "";

    /// <summary>Also a second time, as after a restart.</summary>
    public EditorWorld Open()
    {
        Scenes.Load(SceneNameConfig.MAP_EDITOR_SCENE);
        Frame();
        // The hub is asked for again at each Open and gets its own handler. Message is not
        // emptied, so a text from before stays until the next one comes.
        Editor.onSendPlayerMessage.Add(text => Message = text);
        PlayUntil(() => Island.IsWhole && Editor.Rooms.IsReady, "the island", 60);
        return this;
    }

    public static CubeInfoHolder At(int row, int column) => Map.cubeArray[row, column];

    /// <summary>
    /// Things that are switched off count too, so a hidden one is not mistaken for a deleted one.
    /// </summary>
    public static List<MapObjectControl> Placed(State kind) =>
        Find.All<MapObjectControl>(inactiveToo: true).FindAll(placed => placed.State == kind);

    public void Choose(State tool, string entry)
    {
        var index = Array.FindIndex(Map.catalogues.ChoicesOf(tool), choice => choice.name == entry);
        // Sub states of natural features begin at FirstSubState, so only their catalogue index is
        // shifted. The entry has to be a name in the catalogue, as FindIndex gives -1 for others.
        Editor.Choose(tool, index + (tool == State.NaturalFeature ? TreePlacer.FirstSubState : 0));
        Frame();
    }

    public void PointAt(float x, float z, float y = 0)
    {
        // The height decides the pixel as well: with the wrong y, the same x and z can meet
        // another cell.
        var pixel = Cameras.Main!.ToScreen(new(x, y, z));
        InputFeed.MovePointer(new(pixel.X, pixel.Y));
        Frame();
    }

    public void Tap(Key key)
    {
        InputFeed.Press(key);
        // Without a frame between them, press and release would fall into the same frame.
        Frame();
        InputFeed.Release(key);
        Frame();
    }

    public void Click(float x, float z, float y = 0, Key key = Key.Mouse0)
    {
        PointAt(x, z, y);
        Tap(key);
    }

    /// <summary>The whole way in one frame, as a quick hand does.</summary>
    public void Drag(Vector2 from, Vector2 to, float y = 0, Key button = Key.Mouse0)
    {
        PointAt(from.X, from.Y, y);
        InputFeed.Press(button);
        Frame();
        PointAt(to.X, to.Y, y);
        InputFeed.Release(button);
        Frame();
    }

    public void Press(string text)
    {
        // Single throws unless exactly one button bears the text. The button is clicked directly,
        // so the pointer stays where it was.
        Find.All<Button>().Single(button => button.Text == text).Click();
        Play(0.1f);
    }

    public void Save()
    {
        Press("Save");
        PlayUntil(() => !Editor.IsSaving, "the save", 60);
        Frame();
    }

    void IDisposable.Dispose()
    {
        // Naming IDisposable again on this class makes a using statement end here. The plain
        // Dispose() below is the inherited one, since an explicit implementation cannot be called
        // by its bare name.
        Master.Dispose();
        Dispose();
    }
}
