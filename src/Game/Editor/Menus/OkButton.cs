/*
 * Makes its button switch off gobject when clicked, and scales the button through one Glide, which
 * the pointer's entering and leaving send to 1 or 0.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>On a button that closes a panel. It grows under the pointer.</summary>
public class OkButton : Script, IPointerListener
{
    private const float Grown = 1.1f, GrowSeconds = 0.125f;

    public SceneObject gobject = null!;

    private Glide _growth = null!;

    protected override void OnCreate()
    {
        var button = Get<Button>()!;
        button.Clicked.Add(this, () => gobject.SetActive(false));
        // Share 0 is the normal size and 1 the full growth; halfway the scale is 1.05.
        _growth = new(button, share => Transform.LocalScale = new Vector3(float.Lerp(1, Grown, share)));
    }

    /// <summary>
    /// A click can close the panel with the pointer still on the button, so the growth is reset
    /// here for the next opening.
    /// </summary>
    protected override void OnEnable() => _growth.Set(0);

    public bool Handles(PointerAct act) => act is PointerAct.Enter or PointerAct.Exit;

    public void OnPointer(PointerEvent happened)
    {
        var isHovered = happened.Act == PointerAct.Enter;
        if (isHovered) InfoHolder.GetSound(InfoHolder.HoverSound).Play();
        _growth.GoTo(isHovered ? 1 : 0, GrowSeconds, Curve.Even);
    }
}
