using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The dark that one scene fades into and the next one comes out of, with room for a line of text.</summary>
public class BlackPanel : UIPanel
{
    public Label text = null!;

    private static BlackPanel? s_instance;

    public static BlackPanel? Get() => s_instance == null ? null : s_instance;

    public static BlackPanel AddTo(Widget canvas) => Compose(() =>
    {
        var cover = canvas.AddWidget<Panel>("Black").Fill();
        cover.Look = new Look(Color.Black, default, 0);
        cover.IsTarget = true;
        var panel = cover.Object.Add<BlackPanel>();
        panel.text = cover.AddLabel("", TextStyle.Heading2).At(Spot.Center);
        return panel;
    });

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
    }

    /// <summary>The picture is black at once and brightens from there.</summary>
    public void FadeOut()
    {
        Show(instant: true);
        Hide();
    }

    public void ShowText(string line, bool instant = false)
    {
        text.Text = line;
        Show(instant);
    }

    public override void Hide(bool instant = false)
    {
        base.Hide(instant);
        text.Text = "";
    }
}
