using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>A window that covers a battle with its blurred picture and takes all keys.</summary>
public abstract class BattleWindow : ScreenController, IBattleScreen
{
    public override bool IsWindow => true;

    public void Compose(Widget sheet)
    {
        sheet.IsTarget = true;
        sheet.TakesKeys = true;
        sheet.AddWidget<Image>("World").Fill().Object.Add<BlurredWorld>();
        sheet.AddWidget<Panel>("Veil").Fill().Look = new Look(Palette.Veil, default, 0);
        Opening = FadeIn;
        Closing = null;
        Fill(sheet.AddStage());
    }

    protected override void OnEnable() => Focus.Set(Object.GetAllBelow<Button>().Find(button => button.Kind == ButtonKind.Primary));

    protected abstract void Fill(Widget stage);

    // Growing, as small windows do, would uncover the sharp world around the edges.
    private static void FadeIn(Widget screen, Action done)
    {
        var alpha = new Glide(screen, value => screen.Alpha = value);
        alpha.Arrived = done;
        alpha.GoTo(1, 0.25f, Curve.Even);
    }
}
