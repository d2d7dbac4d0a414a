using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The shared island from above, with the tools to build on it.</summary>
[Scene(SceneNameConfig.MAP_EDITOR_SCENE)]
public class MapEditorScene : Scene
{
    // Nobody wants to build in the dark.
    private const float Hour = 11;

    private static readonly Template s_walker = new("PlayerCharacterEditor", root => AvatarTemplates.AddPerson(root));

    protected override void Build()
    {
        var rules = Add("Game");
        rules.Add<TheGameplay>().isMapEditorScene = true;
        rules.Add<TheData>();
        rules.Add<TheGame>();
        rules.Add<TheAudio>();

        Outdoors.Add(Hour);
        ControlTemplates.Controls.Make();
        MapEditor.Add(s_walker, ControlTemplates.FollowCamera.Make());
    }
}
