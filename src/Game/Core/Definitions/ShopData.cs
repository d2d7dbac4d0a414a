namespace KorvelEngine;

/// <summary>A stall or a shop with its keeper. Its id is the name of its template.</summary>
public class ShopData : IdData
{
    public string title = "";
    public string greeting = "";
    public string model = "";

    /// <summary>The model of the room behind its door; empty for a stall.</summary>
    public string interior = "";

    /// <summary>For sale, in this order.</summary>
    public List<ItemData> items = [];

    /// <summary>What the keeper buys; left out, anything.</summary>
    public GroupData? sell_group;

    public string keeper = "";

    /// <summary>Body, tone of skin, tone of hair, and then the models that the keeper wears.</summary>
    public List<string> keeper_looks = [];
}
