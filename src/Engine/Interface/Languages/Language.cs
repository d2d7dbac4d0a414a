namespace Quorrin.Engine.Interface;

/// <summary>A language that the game can be read in, as its file has it.</summary>
public sealed class Language
{
    /// <summary>Like "vi"; stored in the player's settings.</summary>
    public string code = "";

    /// <summary>As its speakers call it.</summary>
    public string name = "";

    /// <summary>Table, then key, then text.</summary>
    public Dictionary<string, Dictionary<string, string>> texts = [];
}

/// <summary>The place of a text in the tables of every language. The empty one stands for "there is none".</summary>
public readonly record struct TextKey(string table, string key)
{
    public bool IsEmpty => string.IsNullOrEmpty(key);

    /// <summary>The text in the language chosen now; empty when it lacks the text.</summary>
    public override string ToString() => Languages.Find(this) ?? "";

    /// <summary>The same, or the plain text where there is no other.</summary>
    public string Or(string plain) => Languages.Find(this) ?? plain;
}
