using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Shows a whole number between two bounds on a bar or a ring. It jumps to a new one, or counts there in two seconds.</summary>
public class ProgressBar : Script
{
    private const float RollSeconds = 2f;

    public Bar? bar_fill;
    public Ring? ring_fill;

    /// <summary>The bar has the number in its middle.</summary>
    public bool shows_number = true;

    public int max_value = 100;
    public int min_value;

    private int target_value, current_value, start_value;
    private float current_value_float, timer;
    private int? _written;

    protected override void OnFrame()
    {
        if (current_value == target_value) start_value = current_value;
        else Roll();

        var fill = max_value == min_value ? 0 : (current_value_float - min_value) / (max_value - min_value);
        if (ring_fill != null) ring_fill.FillAmount = fill;
        if (bar_fill == null) return;

        bar_fill.FillAmount = fill;
        if (!shows_number || _written == current_value) return;

        _written = current_value;
        bar_fill.Text = $"{current_value}";
    }

    public void SetMax(int val) => max_value = val;
    public void SetMin(int val) => min_value = val;

    public void SetValue(int val)
    {
        target_value = val;
        current_value = val;
        start_value = val;
        current_value_float = val;
        timer = 0;
    }

    public void SetValueRoll(int val)
    {
        target_value = val;
        timer = 0;
    }

    private void Roll()
    {
        timer += Time.Delta;
        current_value_float = float.Lerp(start_value, target_value, MathF.Min(1, timer / RollSeconds));
        current_value = (int)MathF.Round(current_value_float);
    }
}
