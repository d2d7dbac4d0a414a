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

    private int _targetValue, _currentValue, _startValue;
    private float _currentValueFloat, _timer;
    private int? _written;

    protected override void OnFrame()
    {
        if (_currentValue == _targetValue) _startValue = _currentValue;
        else Roll();

        var fill = max_value == min_value ? 0 : (_currentValueFloat - min_value) / (max_value - min_value);
        if (ring_fill != null) ring_fill.FillAmount = fill;
        if (bar_fill == null) return;

        bar_fill.FillAmount = fill;
        if (!shows_number || _written == _currentValue) return;

        _written = _currentValue;
        bar_fill.Text = $"{_currentValue}";
    }

    public void SetMax(int val) => max_value = val;
    public void SetMin(int val) => min_value = val;

    public void SetValue(int val)
    {
        _targetValue = val;
        _currentValue = val;
        _startValue = val;
        _currentValueFloat = val;
        _timer = 0;
    }

    public void SetValueRoll(int val)
    {
        _targetValue = val;
        _timer = 0;
    }

    private void Roll()
    {
        _timer += Time.Delta;
        _currentValueFloat = float.Lerp(_startValue, _targetValue, MathF.Min(1, _timer / RollSeconds));
        _currentValue = (int)MathF.Round(_currentValueFloat);
    }
}
