using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Fades the widget on its object in and out. It starts hidden, and once it has faded out its object is switched off.</summary>
public class UIPanel : Script
{
    /// <summary>Alpha for each second; 0 shows and hides at once.</summary>
    public float display_speed = 4f;

    /// <summary>Windows and menus also grow out of this point of their rectangle, counted from the top left.</summary>
    public Vector2? pops_from;

    public Signal onShow { get; } = new();
    public Signal onHide { get; } = new();

    /// <summary>Wanted open, however far the fade has come.</summary>
    protected bool visible;

    private const float Unseen = 0.01f;

    /// <summary>The widget that it fades.</summary>
    public Widget? canvas_group => field != null ? field : field = Get<Widget>();

    public bool IsVisible() => visible;
    public bool IsFullyVisible() => visible && GetAlpha() > 1 - Unseen;
    public bool IsFullyHidden() => !visible && !Object.IsActive;
    public float GetAlpha() => canvas_group == null ? 0 : canvas_group.Alpha;

    protected override void OnCreate()
    {
        // One that lay under a sleeping object is created by being shown, or later.
        if (!visible) SetOpen(false, instant: true);
    }

    protected override void OnFrame()
    {
        if (canvas_group == null || (visible && canvas_group.Alpha >= 1)) return;

        Fade(canvas_group.Alpha + (visible ? display_speed : -display_speed) * Time.UnscaledDelta);
        if (!visible && canvas_group.Alpha < Unseen) AfterHide();
    }

    public void SetVisible(bool visi)
    {
        if (visi != visible) Toggle();
    }

    public virtual void Toggle(bool instant = false)
    {
        if (visible) Hide(instant);
        else Show(instant);
    }

    public virtual void Show(bool instant = false)
    {
        if (IsFullyHidden()) Fade(0);
        SetOpen(true, instant);
        Object.SetActive(true);
        HideDisabledParts();
        onShow.Raise();
    }

    public virtual void Hide(bool instant = false)
    {
        SetOpen(false, instant);
        onHide.Raise();
    }

    public virtual void AfterHide() => Object.SetActive(false);

    /// <summary>Puts a panel together; its hooks wait until all its slots and fields are there.</summary>
    protected static T Compose<T>(Func<T> build) where T : UIPanel
    {
        T panel = null!;
        SceneObject.Compose(() => panel = build());
        return panel;
    }

    private void SetOpen(bool open, bool instant)
    {
        visible = open;
        if (canvas_group != null) canvas_group.IsInert = !open;
        if (instant || display_speed < Unseen) Fade(open ? 1 : 0);
    }

    private void Fade(float alpha)
    {
        if (canvas_group == null) return;

        canvas_group.Alpha = alpha;
        if (pops_from is not { } from) return;

        if (visible) ScreenMoves.ScaleComing(canvas_group, canvas_group.Alpha, from);
        else ScreenMoves.ScaleLeaving(canvas_group, canvas_group.Alpha);
    }

    private static void HideDisabledParts()
    {
        var rules = TheGameplay.Get();
        if (!rules.craftItemActionEnabled) SwitchOff("ButtonCraft");
        if (rules.playerAttributesEnabled) return;

        SwitchOff("AttributeBar1");
        SwitchOff("AttributeBar2");
    }

    private static void SwitchOff(string name)
    {
        if (Find.Object(name).IsAlive(out var found)) found.SetActive(false);
    }
}
