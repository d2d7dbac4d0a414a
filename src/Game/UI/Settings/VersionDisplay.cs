/*
 * Writes the translated word "Version" and App.Version into a label. ShowOn hangs the script on a
 * label that exists, AddPill makes one first; from the first frame on, each change of language
 * writes the text again.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Tells which version of the game this is.</summary>
public class VersionDisplay : Script
{
    public Label versionText = null!;

    public static Row AddPill(Widget parent)
    {
        var pill = parent.AddPill("");
        ShowOn(pill.GetBelow<Label>()!);
        return pill;
    }

    public static Label ShowOn(Label label) => label.Object.Add<VersionDisplay>(display => display.versionText = label).versionText;

    protected override void OnFirstFrame()
    {
        Languages.Changed.Add(this, Show);
        Show();
    }

    private void Show() => versionText.Text = $"{Languages.Translate("Version")} {App.Version}";
}
