using System.Globalization;

namespace Quorrin.Bench;

/// <summary>Collects what the rounds of a comparison measured and prints the median of each figure.</summary>
public sealed class Figures
{
    private readonly List<Figure> _figures = [];

    /// <summary>Adds one measurement; the same name in the next round belongs to the same figure. Less is better.</summary>
    public void Add(string name, double value, string unit, double? aim = null) => Add(new Figure(name, unit, aim, false), value);

    /// <summary>The same where more is better.</summary>
    public void AddAtLeast(string name, double value, string unit, double aim) => Add(new Figure(name, unit, aim, true), value);

    /// <summary>False when an aim was missed.</summary>
    public bool Print(TextWriter output)
    {
        foreach (var figure in _figures) output.WriteLine(figure);
        return _figures.TrueForAll(f => f.IsMet);
    }

    public static double MedianOf(IEnumerable<double> values)
    {
        var sorted = values.Order().ToArray();
        return (sorted[(sorted.Length - 1) / 2] + sorted[sorted.Length / 2]) / 2;
    }

    private void Add(Figure added, double value)
    {
        var figure = _figures.Find(f => f.Name == added.Name);
        if (figure == null) _figures.Add(figure = added);
        figure.Values.Add(value);
    }

    private sealed record Figure(string Name, string Unit, double? Aim, bool MoreIsBetter)
    {
        public readonly List<double> Values = [];

        public bool IsMet => Aim == null || (MoreIsBetter ? Median >= Aim : Median < Aim);

        private double Median => MedianOf(Values);

        public override string ToString()
        {
            var line = $"{Name}: {Text(Median)} {Unit}";
            if (Aim != null) line += $" (aim {(MoreIsBetter ? "at least" : "<")} {Text(Aim.Value)})";
            return IsMet ? line : line + " missed";
        }

        private static string Text(double value) =>
            value.ToString(Math.Abs(value) >= 100 ? "0" : "0.###", CultureInfo.InvariantCulture);
    }
}
