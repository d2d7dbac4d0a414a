using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using KorvelEngine.Game;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.MapEditing;

/// <summary>The real map editor on flat lawn, worked with mouse and keys, and a master server that keeps what it is sent.</summary>
internal sealed class EditorWorld : TestWorld, IDisposable
{
    public readonly ScriptedMaster Master = new();
    public readonly List<MongoMapObject> Things = [];
    public readonly Dictionary<string, MongoMapCube> Cells = [];

    /// <summary>The server refuses everything from this row on.</summary>
    public int RefusesFrom = int.MaxValue;

    public EditorWorld()
    {
        GameModels.OpenWorks();
        GameTemplates.Register();
        Scenes.Add<MapEditorScene>(SceneNameConfig.MAP_EDITOR_SCENE);
        Serve();
    }

    public static MakeGrid Map => MakeGrid.current!;
    public static EditorHub Editor => EditorHub.Get();

    /// <summary>The last one.</summary>
    public string Message { get; private set; } = "";

    /// <summary>Also a second time, as after a restart.</summary>
    public EditorWorld Open()
    {
        Scenes.Load(SceneNameConfig.MAP_EDITOR_SCENE);
        Frame();
        Editor.onSendPlayerMessage.Add(text => Message = text);
        PlayUntil(() => Island.IsWhole && Editor.Rooms.IsReady, "the island", 60);
        return this;
    }

    public void Serve()
    {
        Master.Answer("/account", 200, """{"id":"ana"}""");
        Answer<ClientRequestLoadMapCubes>("/load_map_cubes", _ => new ClientRequestUpdateMapCubes { mapCubes = [.. Cells.Values] });
        Answer<ClientRequestLoadMapObjects>("/load_map_objects", asked => List(thing => asked.itemTypes!.Contains(thing.itemType!)));
        Answer<ClientRequestLoadMapObjectsOfAccount>("/load_map_objects_of_account", _ => List(thing => thing.ownerAccountId == "ana"));
        Answer<ClientRequestUpdateMapCubes>("/update_map_cubes", sent => Updated(sent.mapCubes!.Count(TryStore)));
        Answer<ClientRequestCreateMapObjects>(
            "/create_map_objects", sent => new ClientResponseCreate { createdCount = sent.mapObjects!.Count(TryCreate) });
        Answer<ClientRequestUpdateMapObjects>("/update_map_objects", sent =>
        {
            var matched = Things.RemoveAll(thing => sent.mapObjects!.Exists(change => change._id == thing._id));
            foreach (var change in sent.mapObjects!.Where(change => change.isExisting))
            {
                change.ownerAccountId = "ana";
                Things.Add(change);
            }
            return Updated(matched);
        });

        static ClientResponseUpdate Updated(int count) => new() { matchedCount = count, modifiedCount = count };
        ClientRequestUpdateMapObjects List(Predicate<MongoMapObject> wanted) => new() { mapObjects = Things.FindAll(wanted) };
    }

    public static CubeInfoHolder At(int row, int column) => Map.cubeArray[row, column];

    public static List<MapObjectControl> Placed(State kind) =>
        Find.All<MapObjectControl>(inactiveToo: true).FindAll(placed => placed.State == kind);

    public void Choose(State tool, string entry)
    {
        var index = Array.FindIndex(Map.catalogues.ChoicesOf(tool), choice => choice.name == entry);
        Editor.Choose(tool, index + (tool == State.NaturalFeature ? TreePlacer.FirstSubState : 0));
        Frame();
    }

    public void PointAt(float x, float z, float y = 0)
    {
        var pixel = Cameras.Main!.ToScreen(new(x, y, z));
        InputFeed.MovePointer(new(pixel.X, pixel.Y));
        Frame();
    }

    public void Tap(Key key)
    {
        InputFeed.Press(key);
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
        Master.Dispose();
        Dispose();
    }

    private void Answer<T>(string path, Func<T, object> reply) where T : class => Master.Answer(path, body =>
    {
        lock (Things) return Task.FromResult(Json.Write(reply(Json.Read<T>(body)!)));
    });

    private bool TryStore(MongoMapCube cell)
    {
        var isTaken = int.Parse(cell.uid!.Split('_')[1]) < RefusesFrom;
        cell.canModify = true;
        Cells[cell.uid] = isTaken ? cell : new() { uid = cell.uid, pathType = -1, canModify = true };
        return isTaken;
    }

    private bool TryCreate(MongoMapObject thing)
    {
        if (thing.x / 4 >= RefusesFrom || Things.Exists(other => other.uid == thing.uid)) return false;

        thing._id = Guid.NewGuid().ToString();
        thing.ownerAccountId = "ana";
        Things.Add(thing);
        return true;
    }
}
