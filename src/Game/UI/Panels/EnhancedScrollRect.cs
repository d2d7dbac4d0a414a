using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>A scroll view that goes one step for each move of the wheel. The right stick scrolls it too.</summary>
public class EnhancedScrollRect : ScrollView
{
    public const string mouseScrollWheelAxis = "Mouse ScrollWheel";

    private const float StickSpeed = 1200;

    public bool isMouseOver { get; private set; }

    public static bool IsMouseWheelRolling() => Axes.GetRaw(mouseScrollWheelAxis) != 0;

    public override bool Handles(PointerAct act) => act is PointerAct.Enter or PointerAct.Exit || base.Handles(act);

    public override void OnPointer(PointerEvent happened)
    {
        if (happened.Act is PointerAct.Enter or PointerAct.Exit) isMouseOver = happened.Act == PointerAct.Enter;
        if (happened.Act == PointerAct.Wheel) OnScroll(happened);
        else if (base.Handles(happened.Act)) base.OnPointer(happened);
    }

    /// <summary>One <see cref="ScrollView.Step"/>, however far the wheel has turned.</summary>
    public void OnScroll(PointerEvent wheel) => base.OnPointer(wheel);

    protected override void OnFrame()
    {
        if (Gamepad.RightStick.Y != 0) Offset -= Gamepad.RightStick.Y * StickSpeed * Time.UnscaledDelta;
    }
}
