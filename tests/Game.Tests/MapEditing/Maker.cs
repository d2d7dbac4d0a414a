/*
 * Picks editing deeds by a seeded chance and keeps its own snapshots of what the scene, the file
 * and the shared island should hold. Describe turns the open map into text by uid; Note stores
 * that text when a save begins, and Return and Load compare it with what comes back. DoSomething
 * runs one deed and then demands that the editor reports unsaved work whenever the map differs
 * from the last snapshot. The world has to be open before a Maker is made, because its fields
 * describe the map at once.
 */
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine.Pictures;
using static Quorrin.Game.Tests.MapEditing.EditorWorld;

namespace Quorrin.Game.Tests.MapEditing;

/// <summary>Works in the map editor by chance, and knows what has to be found on the shared island and in the file.</summary>
internal sealed class Maker(EditorWorld world, Random chance)
{
    private static readonly string[] s_trees = ["oak", "fir", "maple", "palm"];
    private static readonly Vector2[] s_lots = [new(91, 23), new(99, 23)];

    // What each cell, thing and room is like: in the scene when it was last saved or opened, in the file, and on the shared island.
    private Dictionary<string, string> _known = Describe();
    /// <summary>
    /// Null until the first save, and Load does nothing until then.
    /// </summary>
    private Dictionary<string, string>? _file;
    private Dictionary<string, string> _shared = Describe();

    /// <summary>
    /// _isShared turns false when an import or the file replaces the shared island, and only Return
    /// sets it again. _isImportUnsaved is needed beside the snapshots, because _known is taken
    /// after an import and would show no difference.
    /// </summary>
    private bool _isShared = true, _isImport, _isImportUnsaved;
    private string _log = "";

    public void DoSomething()
    {
        // Furnish stands twice among the 15 entries, so it comes up twice as often as any other
        // deed.
        Action[] deeds =
        [
            Paint, Exchange, Plant, Fence, Build, Furnish, Furnish, Delete, DeleteBehindHouse,
            Import, Save, SaveInPassing, PutBackInPassing, Load, Return,
        ];
        var deed = chance.GetItems(deeds, 1)[0];
        // Every failure message ends with this list, which shows the order of deeds that led to
        // it.
        _log += $"{deed.Method.Name} ";
        deed();
        // Works one way only: a changed map or an unsaved import must be reported, but a report
        // without any difference is accepted, for example after something was placed and removed
        // again.
        Check(!_isImportUnsaved && Same(_known, Describe()) || Editor.HasUnsaved, "a change would be lost without a warning");
    }

    public void Save()
    {
        Note();
        world.Save();
        // Whatever is still waiting to be sent is named in the failure message.
        var left = string.Join(", ", Map.modifiedMapCubes.Keys.Concat(Map.newMapObjects.Keys));
        var news = _isShared ? "Everything that you have changed is saved." : "Your own island is saved in its file.";
        Check(world.Message == news && !Editor.HasUnsaved, $"{world.Message} {left}");
        // Runs after saving an own island too. Note leaves _shared alone then, so this also shows
        // that such a save has not touched the things on the server.
        Compare(_shared.Keys.Where(IsThing), world.Things.Select(thing => thing.uid!), "on the server");
    }

    public void Return()
    {
        // Nothing is saved first, so unsaved changes are dropped and the map has to match the last
        // save to the shared island.
        world.Open();
        _isShared = true;
        _isImport = false;
        _isImportUnsaved = false;
        _known = Describe();
        Compare(Lines(_shared), Lines(_known), "on the shared island");
    }

    /// <summary>What the files and the shared island have after a save that begins now.</summary>
    private void Note()
    {
        // Has to run before the save is started, or changes made while it runs would be expected
        // in it. The snapshots may share one dictionary, because none is altered once Describe has
        // returned it.
        var now = Describe();
        if (_isShared) _shared = now;
        _file = now;
        _known = now;
        _isImportUnsaved = false;
    }

    private void SaveInPassing()
    {
        if (FindHouse() is not { } house) return;

        Enter(house);
        Note();
        world.Press("Save");
        // The chair is placed while the save is running and after Note. It is therefore missing
        // from _known, and DoSomething expects the editor to report it as unsaved.
        Sit();
        world.PlayUntil(() => !Editor.IsSaving, "the save", 60);
        world.Press("Go outside");
    }

    private void Load()
    {
        if (_file == null) return;

        Check(Editor.OldLoadSetup(), world.Message);
        world.Play(0.2f);
        world.PlayUntil(() => Island.IsWhole, "the island");
        _isShared = false;
        _isImportUnsaved = false;
        _known = Describe();
        Compare(Lines(_file), Lines(_known), "in the file");
    }

    private void Import()
    {
        Editor.ReadMapWebGL(new Texture(Assets.Get<Texture>(ImageLoadManager.Sample)!.Picture!));
        world.Play(0.6f);
        world.PlayUntil(() => Island.IsWhole, "the new island", 60);
        _isShared = false;
        _isImport = true;
        _isImportUnsaved = true;
        _known = Describe();
        // Comes after the snapshot, so the water counts as a change to the imported island.
        if (chance.Next(2) == 0) world.Press("Make water");
    }

    private void Paint()
    {
        // On an imported island only paths are painted.
        var tool = _isImport ? State.Path : chance.GetItems([State.Water, State.Cliff, State.Path], 1)[0];
        Editor.Choose(tool);
        // Rows start at 88 to 97 and strokes run up to 4 further, so 101 is the last row painted.
        // One stroke in three uses the right button, which takes back.
        var row = chance.Next(88, 98);
        var button = chance.Next(3) == 0 ? Key.Mouse1 : Key.Mouse0;
        world.Drag(new(row, 14), new(row + chance.Next(5), 14), At(row, 14).SurfaceHeight, button);
    }

    /// <summary>Gives ground back and takes other ground with the same save.</summary>
    private void Exchange()
    {
        Editor.Choose(State.Path);
        // Gives back rows 88 to 94 and takes 95 to 101, seven cells each. The server has to count
        // the freed cells before the new ones, or a player at the limit would be refused.
        world.Drag(new(88, 14), new(94, 14), At(88, 14).SurfaceHeight, Key.Mouse1);
        world.Drag(new(95, 14), new(101, 14), At(95, 14).SurfaceHeight);
        Save();
    }

    /// <summary>Also beside the ponds and terraces, or where the next ones will be.</summary>
    private void Plant()
    {
        world.Choose(State.NaturalFeature, chance.GetItems(s_trees, 1)[0]);
        var row = chance.Next(88, 98);
        var column = chance.GetItems([15, 17], 1)[0];
        world.Drag(new(row, column), new(row + 4, column), At(row, column).SurfaceHeight);
        // Zero means no tree. The pairs cover rows 88 to 102, which is beyond the last row a
        // stroke can reach, 97 + 4 = 101.
        for (var i = 88; i < 102; i++) Check(Map.tree[i, column] == 0 || Map.tree[i + 1, column] == 0, "crowns run into each other");
    }

    /// <summary>The removal of a tree is on its way when the tree is planted again.</summary>
    private void PutBackInPassing()
    {
        if (Placed(State.NaturalFeature).OrderBy(_ => chance.Next()).FirstOrDefault() is not { } tree) return;

        // The cell is read before the removal. PlaceTree below takes a number one higher than the
        // SubState of the standing tree.
        var (row, column) = tree.Place.Cell;
        tree.Remove();
        Map.Changes.Save();
        world.Frame();
        Map.PlaceTree(row, column, tree.SubState + 1, isFromLoad: false);
        world.PlayUntil(() => !Editor.IsSaving, "the save", 60);
        world.Frame();
        // The tree was put back while its removal was being saved, so this second save has to
        // bring it to the server again; its comparison by uid would show a loss.
        Save();
    }

    private void Fence()
    {
        world.Choose(State.Fence, "fence");
        var row = chance.Next(88, 98);
        world.Click(row, 19, At(row, 19).SurfaceHeight);
        // Saving between the two strokes makes the second one start from a fence that is already
        // stored. The pointer still rests on column 19, since Save clicks its button without
        // moving it.
        if (chance.Next(2) == 0 && _isShared) Save();
        InputFeed.Press(Key.Mouse0);
        world.PointAt(row, 20, At(row, 19).SurfaceHeight);
        InputFeed.Release(Key.Mouse0);
        world.Frame();
    }

    private void Build()
    {
        world.Choose(State.Building, "cottage");
        // With only two lots, later attempts often meet a house that stands there already, and
        // then nothing is built.
        var lot = chance.GetItems(s_lots, 1)[0];
        world.Click(lot.X, lot.Y, At((int)lot.X, (int)lot.Y).SurfaceHeight);
    }

    private void Furnish()
    {
        if (FindHouse() is not { } house) return;

        Enter(house);
        Sit();
        world.Press("Go outside");
    }

    private void Sit()
    {
        Editor.Choose(State.Chair, 0);
        // Inside, positions are those of the room: x from 1 to 5 and z from 1 to 4.
        world.Click(chance.Next(1, 6), chance.Next(1, 5));
    }

    private void Delete()
    {
        // Takes only things that are switched on, unlike Placed. What the click really removes is
        // not checked here; the test after every deed covers the outcome.
        var things = Find.All<MapObjectControl>();
        if (things.Count == 0) return;

        var thing = things[chance.Next(things.Count)];
        Editor.Choose(thing.State);
        var place = thing.Position;
        world.Click(place.X, place.Z, place.Y + 0.3f, Key.Delete);
    }

    private void DeleteBehindHouse()
    {
        if (FindHouse() is not { } house) return;

        const int fir = 9;

        // Its foot is out of sight, whatever its top is.
        var foot = new Vector3((int)house.Position.X, house.Position.Y, (int)house.Position.Z + 3);
        // Planted directly and not by mouse, as the spot three cells behind the house cannot be
        // pointed at. The click has to leave the tree standing, and it is then removed directly so
        // that the deed leaves none behind.
        Map.PlaceTree((int)foot.X, (int)foot.Z, fir, isFromLoad: false);
        Editor.Choose(State.NaturalFeature, fir);
        world.Click(foot.X, foot.Z, foot.Y + 0.3f, Key.Delete);
        Check(Map.tree[(int)foot.X, (int)foot.Z] == fir, "a tree is gone that nobody saw");
        Map.RemoveTree("", foot.X, foot.Y, foot.Z);
    }

    /// <summary>
    /// A random house, or null when none stands, in which case the calling deeds do nothing.
    /// </summary>
    private MapObjectControl? FindHouse() => Placed(State.Building).OrderBy(_ => chance.Next()).FirstOrDefault();

    private void Enter(MapObjectControl house)
    {
        Editor.Choose(State.Interior);
        world.Click(house.Position.X, house.Position.Z, house.Position.Y + 1);
        world.Play(0.1f);
        Check(InfoHolder.isInteriorMode, $"the house stays closed: {world.Message}");
    }

    private void Compare(IEnumerable<string> expected, IEnumerable<string> found, string where)
    {
        // Compares as sets, so order does not matter. As each line holds uid and looks, a thing
        // that has changed shows up twice: its old line as missing and its new one as too much.
        var missing = expected.Except(found).ToList();
        var extra = found.Except(expected).ToList();
        Check(missing.Count + extra.Count == 0,
            $"{where} is missing: {string.Join(", ", missing.Take(9))}; is too much: {string.Join(", ", extra.Take(9))}");
    }

    private void Check(bool holds, string what) => Assert.True(holds, $"{what}\nafter {_log}");

    /// <summary>
    /// Keys are of three kinds: cells begin with Cube, rooms end with room, and what remains is the
    /// uid of a thing.
    /// </summary>
    private static bool IsThing(string key) =>
        !key.StartsWith("Cube", StringComparison.Ordinal) && !key.EndsWith("room", StringComparison.Ordinal);

    private static bool Same(Dictionary<string, string> a, Dictionary<string, string> b) => Lines(a).ToHashSet().SetEquals(Lines(b));
    private static IEnumerable<string> Lines(Dictionary<string, string> island) => island.Select(one => $"{one.Key}: {one.Value}");

    private static Dictionary<string, string> Describe()
    {
        var island = new Dictionary<string, string>();
        foreach (var cell in Map.cubeArray)
        {
            var looks = $"{cell.state} {cell.pathType} {cell.height} {cell.waterCorner} {cell.cliffcorner} {cell.pathcorner}"
                + (Map.GetFakeWater(cell.Row, cell.Column) ? " pending" : "");
            // Untouched lawn is left out, so the snapshot holds only what differs from it. Water
            // that is still pending gives a cell an entry even if everything else about it looks
            // like lawn.
            if (looks != "Ground -1 0 False False False") island[cell.uid] = looks;
        }
        foreach (var thing in Map.Placed.Standing)
        {
            island[thing.Place.Uid] = $"{thing.SubState} {thing.Transform.Euler.Y:0}";
            if (thing.State != State.Building) continue;

            // Sorted before joining, so that the order in which furniture is stored makes no
            // difference.
            var furniture = BuildingInterior.Of(thing).interiorInfo.Select(info => $"{info.itemType} {info.x} {info.z}");
            island[$"{thing.Place.Uid} room"] = string.Join(", ", furniture.Order());
        }
        return island;
    }
}
