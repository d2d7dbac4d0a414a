/*
 * Shows what Model_Upload reports: a window with a note and a list, both filled when Finished is
 * raised. The button reloads the scene, which builds a new Model_Upload and so inserts one more
 * user.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Samples;

/// <summary>Adds a user to the test database at every start, and lists them all.</summary>
[Scene("Database Test")]
public class DatabaseTest : Scene
{
    protected override void Build()
    {
        var window = SampleScreen.Add(Accent.Home, Palette.Sea).AddWindow("Database test", Icons.Friends, 720, 720).At(Spot.Center);
        var note = window.AddNote("One moment…", TextStyle.Body);
        var list = window.AddWidget<RecyclingList>().Growing().After(16);
        list.CellHeight = MenuRow.NormalHeight;
        window.AddButton("Start again", Scenes.Reload, ButtonKind.Primary, Icons.Reload).After(20);

        Add<Model_Upload>("Upload").Finished.Add(names =>
        {
            note.Text = names == null
                ? Languages.Translate("The database can't be used.")
                : string.Format(Languages.Translate("Users: {0}. Every start adds one."), names.Count);
            // After an error names is null and the count is 0, so no row is filled and names![i]
            // is not reached.
            list.Show(names?.Count ?? 0, rows => rows.AddLabel("", TextStyle.Label), (row, i) => row.Text = $"{i + 1}   {names![i]}");
        });
    }
}
