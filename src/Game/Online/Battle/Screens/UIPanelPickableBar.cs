using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>A bar that fills under a piece of loot.</summary>
public class UIPanelPickableBar : Script
{
    public ProgressBar bar = null!;

    // Below the ring of the loot, where the fighter on it does not cover the bar.
    private const float OffsetY = -64;

    private Widget _frame = null!;

    public Vector3 WorldPosition { get; set; }

    /// <summary>It starts idle.</summary>
    public static UIPanelPickableBar AddTo(SceneObject parent, float width)
    {
        var frame = parent.AddWidget<Panel>("Pickup bar").Sized(width, 24).At(Spot.Center);
        frame.Look = Look.Glass;
        frame.Corner = 12;
        var fill = frame.AddWidget<Bar>().Fill(4);
        fill.Color = Palette.Sun;
        fill.FillAmount = 0;

        var panel = frame.Object.Add<UIPanelPickableBar>();
        panel._frame = frame;
        panel.bar = frame.Object.Add<ProgressBar>();
        panel.bar.bar_fill = fill;
        panel.bar.shows_number = false;
        frame.Object.SetActive(false);
        return panel;
    }

    protected override void OnLateFrame() => WorldLabel.Place(_frame, WorldPosition, OffsetY);

    public UIPanelPickableBar CopyTo(SceneObject parent) => AddTo(parent, _frame.Width);
}
