using KorvelEngine;
using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>Where the player chooses the model to paint.</summary>
[Scene(SceneNameConfig.MODEL_SELECTION)]
public class ModelSelectionScene : Scene
{
    protected override void Build()
    {
        Studio.AddRoom();
        SelectionScreen.Add(Turntable.Add().ShowSpot);
    }
}
