using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>Lets Escape do what a screen's back button does.</summary>
public class BackKey : Script
{
    public Action back = null!;

    private long _enabledAt;

    protected override void OnEnable() => _enabledAt = Time.FrameCount;

    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.Escape) && !Focus.IsInWindow) GoBack();
    }

    /// <summary>Unless the same press has brought this screen up.</summary>
    public void GoBack()
    {
        if (Time.FrameCount > _enabledAt) back();
    }
}

/// <summary>Stands on the widget that takes the gamepad's buttons, and hands B to the <see cref="BackKey"/> that is on show.</summary>
public class GamepadBack : Script, IKeyListener
{
    public bool OnKey(Key key)
    {
        if (key != Key.Escape || !GetBelow<BackKey>().IsAlive(out var shown)) return false;

        shown.GoBack();
        return true;
    }
}
