namespace KorvelEngine;

/// <summary>What things have in common: a page of the craft menu, a kind of tool, a place to craft at.</summary>
public class GroupData : SData
{
    public string group_id = "";
    public string title = "";

    /// <summary>The model or picture from which its icon is drawn.</summary>
    public string icon = "";

    /// <summary>For templates and scenes. A name that is not in the content is an error.</summary>
    public static GroupData Get(string group_id) => GameContent.Get().Groups.Find(group => group.group_id == group_id)
        ?? throw new ArgumentException($"There is no group '{group_id}' in content/groups.json.");

    public override string ToString() => group_id;
}
