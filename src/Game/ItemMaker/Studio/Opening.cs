using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>Presses a screen's first buttons for the player, once everything else in the scene has had its first frame.</summary>
[HookOrder(100)]
public class Opening : Script
{
    public Action step = null!;

    public static void Add(Action step) => new SceneObject("Opening").Add<Opening>(opening => opening.step = step);

    protected override void OnFirstFrame() => step();
}
