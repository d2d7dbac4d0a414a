using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>
/// The colour of a family of screens. It fills the window's badge, chosen buttons, switches and sliders, and rings the chosen slot. A
/// screen sets it once, on its topmost widget.
/// </summary>
/// <param name="Base">Fills, under white text.</param>
/// <param name="Lip">Lips, and text on the tint.</param>
/// <param name="Tint">Chosen rows and quiet plates.</param>
public sealed record Accent(Color Base, Color Lip, Color Tint)
{
    /// <summary>Sign-in, hub, world, pause, settings, photo.</summary>
    public static readonly Accent Home = Of("#0B7A86", "#075862", "#D5EDEA");

    /// <summary>Inventory, chests, crafting, cooking, shop, item maker.</summary>
    public static readonly Accent Goods = Of("#B04E2B", "#80351B", "#F9E0D2");

    /// <summary>Arcade, check-in, events, leaderboard.</summary>
    public static readonly Accent Play = Of("#6F49C4", "#4F3096", "#E7DFFA");

    /// <summary>Matchmaking, match, results.</summary>
    public static readonly Accent Battle = Of("#C8352E", "#93231E", "#FADCD8");

    /// <summary>Map editor, interiors.</summary>
    public static readonly Accent Build = Of("#3C7A2E", "#29571E", "#DDEED2");

    /// <summary>Made once, since buttons ask for it whenever they are painted.</summary>
    internal Look Raised { get; } = Look.On(Base, Lip);

    private static Accent Of(string fill, string lip, string tint) => new(Color.Parse(fill), Color.Parse(lip), Color.Parse(tint));
}
