namespace Quorrin.Engine.Animation;

/// <summary>The parameters of one figure. Whole numbers are exact up to 16 million.</summary>
internal sealed class AnimatorValues
{
    private readonly AnimationPlan _plan;
    private readonly float[] _values;
    private readonly bool[] _isOneShot;

    public float this[int index] { get => _values[index]; set => _values[index] = value; }

    public AnimatorValues(AnimationPlan plan)
    {
        _plan = plan;
        _values = [.. plan.Parameters.Select(parameter => parameter.Start)];
        _isOneShot = new bool[_values.Length];
    }

    /// <summary>A trigger on a flag works once too.</summary>
    public void SetTrigger(int index)
    {
        _values[index] = 1;
        _isOneShot[index] = true;
    }

    public void Take(int index)
    {
        if (_plan.Parameters[index].Kind != ParameterKind.Trigger && !_isOneShot[index]) return;

        _values[index] = 0;
        _isOneShot[index] = false;
    }
}
