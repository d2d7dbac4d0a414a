namespace KorvelEngine;

/// <summary>A definition: written by hand in <c>content/</c>, loaded once, shared by all, and never changed by play.</summary>
public abstract class SData;

/// <summary>A definition that saves, servers and other definitions name by its id.</summary>
public abstract class IdData : SData
{
    public string id = "";
}
