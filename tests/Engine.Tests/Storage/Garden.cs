/*
 * Provides the sample data for the storage tests, built so that common mistakes in storing become
 * visible. Example() fills a Garden with shared references, nulls, a derived type in a base-typed
 * array and text beyond ASCII, and Graph is the reader and writer that the tests use with it.
 * Every call of Example() builds new objects, so a test may compare a copy with a fresh example.
 */
using Quorrin.Engine.Storage;

namespace Quorrin.Engine.Tests.Storage;

/// <summary>A record with every shape that a stored graph knows.</summary>
public class Garden
{
    public string name = "";
    public DateTime planted;
    public Season season;
    public Point gate;
    public bool isOpen = true;
    public Dictionary<string, Plant> beds = [];
    public Dictionary<Season, float> rain = [];
    public Dictionary<string, int> nothing = [];
    public List<Plant?> row = [];
    public List<byte[]> pictures = [];
    public Plant?[] pots = [];
    public int[,] paths = new int[0, 0];
    public short[] steps = [];
    public bool[] lamps = [];
    public string?[] signs = [];
    public Plant? favourite;

    /// <summary>
    /// Plant, Tree and Point must be named here, while the enum Season needs no entry. A reader
    /// whose list lacks Tree refuses a file that holds one.
    /// </summary>
    public static readonly ObjectGraph Graph = new("Gardens", typeof(Garden), typeof(Plant), typeof(Tree), typeof(Point));

    public static Garden Example()
    {
        // One instance goes into beds, row, pots and favourite, so a reader that makes four equal
        // plants of it is found out.
        var rose = new Plant("rose", water: 3);
        return new()
        {
            name = "Äpfel & 玫瑰",
            planted = new DateTime(2024, 5, 17, 8, 30, 0, DateTimeKind.Local),
            season = Season.Autumn,
            gate = new() { x = 1.5f, y = -2 },
            isOpen = false,
            beds = { ["north"] = rose, ["south"] = new("mint", 1) },
            rain = { [Season.Autumn] = 0.25f },
            row = [rose, null, new("leek", 2)],
            pictures = [[1, 2, 3], []],
            pots = [null, new Tree("pear", water: 9, rings: 12), rose],
            paths = new[,] { { 1, 2, 3 }, { 4, 5, 6 } },
            steps = [-1, 300],
            lamps = [true, false],
            signs = ["Äpfel & 玫瑰", null],
            favourite = rose,
        };
    }
}

#pragma warning disable QRN011 // Stored files hold the names of private fields too.
public class Plant
{
    public string kind;
    private int water;

    public Plant(string kind, int water)
    {
        this.kind = kind;
        this.water = water;
    }

    public int Water => water;
}

public class Tree : Plant
{
    private int rings;

    public Tree(string kind, int water, int rings) : base(kind, water) => this.rings = rings;

    public int Rings => rings;
}

public struct Point
{
    public float x, y;
}

/// <summary>
/// Neither value is the member's position, so storing positions would show.
/// </summary>
public enum Season { Spring = 5, Autumn = 15 }
