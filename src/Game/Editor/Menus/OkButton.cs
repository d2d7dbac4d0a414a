using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>On a button that closes a panel.</summary>
public class OkButton : Script
{
    public SceneObject gobject = null!;

    protected override void OnCreate() => Get<Button>()!.Clicked.Add(this, () => gobject.SetActive(false));
}
