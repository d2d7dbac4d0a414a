namespace KorvelEngine;

/// <summary>What things have in common: a page of the craft menu, a kind of tool, a place to craft at.</summary>
public class GroupData : SData
{
    public string group_id = "";
    public string title = "";

    /// <summary>The model or picture from which its icon is drawn.</summary>
    public string icon = "";

    public override string ToString() => group_id;
}
