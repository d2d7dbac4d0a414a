using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Hides a part of the display for as long as a panel lies there or keeps it from working. Its rim would show, and take clicks.
/// </summary>
public class GivesWay : Script
{
    private Widget _part = null!;
    private Func<bool>[] _panels = [];

    /// <param name="panels">Each tells whether its panel covers the part now.</param>
    public static void AddTo(Widget part, params Func<bool>[] panels) => part.Object.Add<GivesWay>(own =>
    {
        own._part = part;
        own._panels = panels;
    });

    protected override void OnFrame()
    {
        var isCovered = Array.Exists(_panels, static covers => covers());
        if (_part.IsInert == isCovered) return;

        _part.IsInert = isCovered;
        _part.Alpha = isCovered ? 0 : 1;
    }
}
