/*
 * Draws the sign-in screen already filled in, as a returning player would find it. Build puts the
 * logo and the card on the stage, and the language and version on the layer for the edges. The
 * card is filled from top to bottom, so the order of the calls is the order on the screen.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Samples;

/// <summary>The sign-in screen as the design has it, to compare with.</summary>
public class InterfaceGallerySignIn : Scene
{
    protected override void Build()
    {
        var canvas = Add<Canvas>("Canvas");
        canvas.Accent = Accent.Home;

        var stage = canvas.AddStage();
        stage.AddWidget<Logo>().Tall(132).At(64, 48);
        AddCard(stage);
        AddCorner(canvas.AddEdges());
    }

    private static void AddCard(Widget stage)
    {
        var card = stage.AddCard(520, 760, padding: new Sides(44, 44, 44, 30)).At(1328, 156);

        card.AddLabel("Welcome back", TextStyle.Heading1);
        card.AddNote("The kettle is still warm.", TextStyle.Body).After(6);
        card.AddField("User name", Icons.Person).After(26).Text = "Fennimore";

        var password = card.AddField("Password", Icons.Lock).After(20);
        password.IsPassword = true;
        password.Text = "teapots";
        // Focus is set on the password because the name above is already filled in.
        Focus.Set(password);

        card.AddLink("Forgot password?").Aligned(Align.End).After(14);
        card.AddButton("Sign in", kind: ButtonKind.Primary).Tall(72).After(22);
        card.AddDivider("or continue with").After(30);
        card.AddRow(12, row =>
        {
            // The buttons grow to share the row: 520 less 44 on both sides leaves 432, and less
            // two gaps of 12 that is about 136 for each of the three.
            foreach (var provider in (string[])["Google", "Facebook", "Apple"]) row.AddButton(provider).Tall(54).Growing();
        }).After(18);

        // Takes up the height left over in the card's 760, so the last row sits at the bottom.
        card.AddSpace();
        card.AddRow(6, row =>
        {
            row.AddNote("New here?", TextStyle.Body);
            row.AddLink("Create an account").LinkSize = 20;
        }).Aligned(Align.Center);
    }

    private static void AddCorner(Widget edges)
    {
        edges.AddRow(16, row =>
        {
            row.AddWidget<DropDown>("Language").WithOptions("English", "Tiếng Việt").IsGlass = true;
            row.AddPill($"Version {App.Version}");
        }).At(Spot.BottomLeft, 64, 40);
    }
}
