using System.Text.Json.Serialization;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>One line of a catalogue.</summary>
public abstract class CatalogueEntry
{
    public string name = "";

    /// <summary>What it looks like, also in the editor's menus. Left out, it is the name.</summary>
    public string model = "";

    /// <summary>What the editor calls it. Left out, "flower_pot" is called "Flower pot".</summary>
    public string title = "";

    /// <summary>Of its button in the editor, like "DDEED2". Left out, the button is white.</summary>
    public string color = "";

    [JsonIgnore] public string ModelName => model == "" ? name : model;
    [JsonIgnore] public string Title => title == "" ? ContentFile.TitleFrom(name) : title;

    /// <summary>Null for a model that nobody made.</summary>
    internal static ModelNode? FirstPartOf(string modelName) =>
        GameModels.Get(modelName) is { } found ? Array.Find(found.Nodes, node => node.Mesh != null) : null;
}

/// <summary>Something that can stand on the island or in a room.</summary>
public class ObjectEntry : CatalogueEntry
{
    /// <summary>Made instead of the model, for things that do something.</summary>
    [TemplateName] public string template = "";

    /// <summary>An animation of the model that plays over and over.</summary>
    public string clip = "";

    /// <summary>What is written on a sign.</summary>
    public string text = "";

    /// <summary>For what flies: how many metres from its place it circles.</summary>
    public float circles;

    /// <summary>In cells, along x and z.</summary>
    public float[] size = [1, 1];

    public Solid solid;

    /// <summary>Of a <see cref="Solid.Post"/>.</summary>
    public float radius = 0.2f;

    /// <summary>How far a natural feature may stand from the middle of its cell.</summary>
    public float scatter;

    /// <summary>A natural feature with a crown, which wants room around it.</summary>
    public bool isTree;

    /// <summary>It floats there.</summary>
    public bool canPlaceOnWater;

    /// <summary>It is so low or open that grass would grow through it, as through every decal.</summary>
    public bool clearsGrass;

    /// <summary>False for what only the island's design may have, such as chests and diamonds. The master server keeps to it too.</summary>
    public bool placeable = true;

    [JsonIgnore] public Template prefab = null!;

    /// <summary>Its own model, else the one that is named like its template.</summary>
    public Model? FindModel() => GameModels.Has(ModelName) ? GameModels.Get(ModelName)
        : GameModels.Has(template) ? GameModels.Get(template)
        : null;

    /// <summary>Somebody has made its template or its model.</summary>
    public bool CanBeMade() => template == "" ? GameModels.Has(ModelName) : Template.Get(template) != null;
}

public class BuildingEntry : ObjectEntry
{
    public bool sameSizeAsExterior = true;
    public float[] interiorSize = [1, 1];
}

public class SlopeBridgeEntry : ObjectEntry
{
    public bool isBridge;
}

public class FloorDecorationEntry : ObjectEntry
{
    public bool isCarpet;
}

public class TableEntry : ObjectEntry
{
    /// <summary>The height of its top.</summary>
    public float top = 0.575f;

    /// <summary>Where small things can stand on it: x and z of one place after the other.</summary>
    [Signed] public float[] slots = [];
}

/// <summary>A kind of wall: the name of its plain model, to which those with a window and a door add an ending.</summary>
public class WallEntry : ObjectEntry
{
    public static readonly string[] Endings = ["", "_window", "_door"];

    /// <summary>By wall mode.</summary>
    [JsonIgnore] public Mesh?[] meshes => [.. Endings.Select(ending => FirstPartOf(ModelName + ending)?.Mesh)];
}

/// <summary>Names the bundle that holds further entries of a kind.</summary>
public sealed record BundleEntriesData(State state, string bundleName);

/// <summary>What people bump into or walk on.</summary>
public enum Solid
{
    None,

    /// <summary>Round, like a trunk.</summary>
    Post,

    /// <summary>Around the foot of the model, without its eaves and doorstep.</summary>
    Box,

    /// <summary>The model's own triangles.</summary>
    Mesh,

    /// <summary>A bridge along x between two railings.</summary>
    Arch,

    /// <summary>Level boards over water.</summary>
    Deck,

    /// <summary>Up one level, climbed from +z.</summary>
    Slope,

    /// <summary>A surface for swimmers. Listed among the bridges, it opens the water under it as they do.</summary>
    Water,

    /// <summary>A metre of a room's wall, along z at the low x edge of its cell.</summary>
    Wall,

    /// <summary>One walks over it, but builds nothing on it.</summary>
    Heap,
}
