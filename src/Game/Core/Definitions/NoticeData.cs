namespace KorvelEngine;

/// <summary>A board or sign with something to read. Its id is the name of its template.</summary>
public class NoticeData : IdData
{
    public string model = "sign";
    public string title = "";

    /// <summary>One line for the tooltip.</summary>
    public string desc = "";

    public List<string> paragraphs = [];

    /// <summary>The setting that holds the address of a web page. While that is set, the board also offers to open it.</summary>
    public string link_setting = "";
}
