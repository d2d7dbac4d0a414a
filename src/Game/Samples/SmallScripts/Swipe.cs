using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Old;

/// <summary>A carousel of its children that snaps to the nearest one, which grows. A row of dots shows which one that is.</summary>
public class Swipe : Script
{
    private const float StepShare = 0.1f;

    public ScrollView scrollbar = null!;

    /// <summary>Its children are the dots, one button for each item.</summary>
    public SceneObject imageContent = null!;

    /// <summary>Of the other dots, and of the selected one.</summary>
    public Color[] colors = [];

    /// <summary>Where the carousel was let go, from 0 to 1.</summary>
    public float scroll_pos;

    /// <summary>For a second after a click it moves a little faster.</summary>
    private bool _runIt;

    private float _time;
    private int _btnNumber;
    private int _logged = -1;

    public int Selected => (int)MathF.Round(scroll_pos * (Object.ChildCount - 1));

    protected override void OnFrame()
    {
        if (_runIt) FollowClick();
        if (Input.IsHeld(Key.Mouse0)) scroll_pos = scrollbar.ScrollPosition;
        else MoveToward(Selected, StepShare);

        if (_logged != Selected) Log.Warning($"Current Selected Level{_logged = Selected}");
        for (var i = 0; i < Object.ChildCount; i++)
        {
            var dot = imageContent.GetChild(i);
            dot.Get<Button>()!.FaceColor = colors[i == Selected ? 1 : 0];
            ScaleToward(dot, i == Selected ? 1.2f : 0.8f);
            ScaleToward(Object.GetChild(i), i == Selected ? 1 : 0.8f);
        }
    }

    /// <summary>Selects the item at the button's place among its siblings.</summary>
    public void WhichBtnClicked(Button button)
    {
        _btnNumber = button.Object.SiblingIndex;
        scroll_pos = PositionOf(_btnNumber);
        _time = 0;
        _runIt = true;
    }

    private static void ScaleToward(SceneObject scaled, float size) =>
        scaled.Transform.LocalScale = Vector3.Lerp(scaled.Transform.LocalScale, new Vector3(size, size, 1), StepShare);

    private float PositionOf(int item) => item / MathF.Max(1, Object.ChildCount - 1);

    private void FollowClick()
    {
        MoveToward(_btnNumber, Time.Delta);
        _time += Time.Delta;
        _runIt = _time <= 1;
    }

    private void MoveToward(int item, float share) =>
        scrollbar.ScrollPosition += (PositionOf(item) - scrollbar.ScrollPosition) * MathF.Min(share, 1);
}
