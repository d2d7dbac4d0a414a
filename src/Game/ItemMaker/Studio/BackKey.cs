using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>Lets Escape do what a screen's back button does.</summary>
public class BackKey : Script
{
    public Action back = null!;

    private long _enabledAt;

    protected override void OnEnable() => _enabledAt = Time.FrameCount;

    // The press that brought this screen up must not leave it, too.
    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.Escape) && Time.FrameCount > _enabledAt && !Focus.IsInWindow) back();
    }
}
