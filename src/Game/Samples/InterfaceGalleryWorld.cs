/*
 * Adds three canvases to the scene that FirstSteps builds, to compare them side by side and click
 * on them. The base scene is built first, then the sign, the plate and the pill over the screen
 * are added. Sign and plate choose their kind explicitly, while the last canvas keeps the default.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Samples;

/// <summary>
/// Canvases of all three kinds at once: a menu that stands in the world, a plate before the camera, and a dialog over the screen.
/// </summary>
[Scene("Interface Gallery World")]
public class InterfaceGalleryWorld : FirstSteps
{
    protected override void Build()
    {
        base.Build();
        AddSign();
        AddPlate();
        Add<Canvas>("Over everything").AddEdges().AddPill("Every one of them can be clicked").At(Spot.Bottom, 0, 40);
    }

    private static void AddSign()
    {
        var sign = Add<Canvas>("Sign");
        sign.Kind = CanvasKind.InWorld;
        sign.Size = new Vector2(300, 260);
        sign.Accent = Accent.Home;
        sign.Transform.SetLocalPose(new Vector3(-3, 3.4f, 1), Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.3f));
        // Brings interface units down to world size: 300 by 260 becomes 3.6 by 3.12. The menu's
        // width of 300 matches the canvas, so change both together.
        sign.Transform.LocalScale = new Vector3(0.012f);

        var menu = sign.AddMenu().Wide(300).At(0, 0);
        menu.AddMenuTitle("Letter box", "Something rustles in it.");
        menu.AddMenuRow("Open", Icons.Mail, () => Toasts.Show("A letter from Marisol"));
        menu.AddMenuRow("Knock", Icons.Hand, () => Dialog.ShowMessage(menu, "Nobody is in", "It is a letter box.", "Of course"));
    }

    private static void AddPlate()
    {
        var canvas = Add<Canvas>("Before the camera");
        canvas.Kind = CanvasKind.BeforeCamera;
        var plate = canvas.AddEdges().AddRow(16).At(Spot.TopLeft, 32, 32);
        plate.Look = Look.Glass;
        plate.Corner = 24;
        plate.Padding = 16;
        var health = plate.AddWidget<Bar>().Wide(240);
        health.HasTrail = true;
        health.Text = "100";
        plate.AddButton("Ouch", () =>
        {
            // From a full bar, six presses go down to 0.85, 0.70, 0.55, 0.40, 0.25 and 0.10, and
            // the seventh fills it again. Subtracting from 0.2 or more leaves at least 0.05, so
            // the bar never falls below zero.
            health.FillAmount = health.FillAmount < 0.2f ? 1 : health.FillAmount - 0.15f;
            health.Text = $"{health.FillAmount * 100:0}";
        }, ButtonKind.Danger).Sized(100, 48);
    }
}
