using System.Text.Json.Serialization;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>One line of a catalogue: something that can stand on the island.</summary>
public class ObjectEntry
{
    public string name = "";

    /// <summary>Left out, it is the name.</summary>
    public string model = "";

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

    /// <summary>It floats there.</summary>
    public bool canPlaceOnWater;

    /// <summary>False for what only the island's design may have, such as chests and diamonds. The master server keeps to it too.</summary>
    public bool placeable = true;

    [JsonIgnore] public Template prefab = null!;

    [JsonIgnore] public string ModelName => model == "" ? name : model;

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
}
