using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// A veil over the screen that keeps pointer and keys, and holds the avatar still, while its content is shown. It starts hidden.
/// </summary>
public class Modal : Panel, IKeyListener
{
    private const float OpenSeconds = 0.25f;

    /// <summary>Grows into place when it is shown.</summary>
    public Widget? Content;
    public Widget? FirstFocus;

    /// <summary>What Escape does instead of hiding it.</summary>
    public Action? Cancelled;

    private readonly Glide _opening;
    private PlayerCharacter? _held;

    public Modal()
    {
        Look = new Look(Palette.Veil, default, 0);
        IsTarget = true;
        TakesKeys = true;
        _opening = new Glide(this, Pop);
    }

    public bool IsShown => Object.IsActive;

    public static T AddTo<T>(Widget parent, string name) where T : Modal, new()
    {
        var modal = parent.AddWidget<T>(name).Fill();
        modal.Object.SetActive(false);
        return modal;
    }

    /// <summary>A canvas in the colours of the arcade, whose texts follow the language.</summary>
    public static Canvas AddCanvas(SceneObject? parent, string name, int order)
    {
        var canvas = new SceneObject(name, parent) { Layer = Layers.UI }.Add<Canvas>();
        canvas.Order = order;
        canvas.Accent = Accent.Play;
        canvas.Object.Add<Translation>();
        return canvas;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (FirstFocus != null) Focus.Set(FirstFocus);
        _opening.Set(0);
        _opening.GoTo(1, OpenSeconds, Curve.Even);

        _held = PlayerCharacter.GetFirst();
        if (_held != null) _held.DisableControls(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (_held != null) _held.EnableControls(this);

        // Some windows outlive the scene that the avatar belongs to.
        _held = null;
    }

    /// <summary>Hides the interface below it behind a soft picture of the world. Call it before anything is put into it.</summary>
    public void BlurWorld()
    {
        this.AddWidget<Image>("Blurred world").Fill().Object.Add<BlurredWorld>();
        this.AddWidget<Panel>("Veil").Fill().Look = new Look(Palette.ThinVeil, default, 0);
    }

    public void Show() => Object.SetActive(true);

    public void Hide() => Object.SetActive(false);

    public bool OnKey(Key key)
    {
        if (key is not (Key.Escape or Key.Backspace)) return false;

        (Cancelled ?? Hide)();
        return true;
    }

    private void Pop(float time)
    {
        if (Content != null) Content.Transform.LocalScale = new Vector3(0.94f + 0.06f * Curve.Pop.At(time));
    }
}
