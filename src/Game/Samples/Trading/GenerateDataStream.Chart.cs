using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

public partial class GenerateDataStream
{
    /// <summary>Of a wick and of a body.</summary>
    public float L_width = 5, M_width = 5;

    /// <summary>Into how many bands the grid lines divide the height.</summary>
    public int nb__div = 5;

    public int HL_width = 1;
    public Color colUP = Palette.DurabilityHigh;
    public Color colDOWN = Palette.DurabilityLow;

    /// <summary>The parents of candles and of grid lines.</summary>
    public Widget lines = null!, Hlines = null!;

    /// <summary>At the price now, and at the price of the open position. The first has the label.</summary>
    public Widget lineH = null!, tradingLine = null!;

    /// <summary>Through the candle under the pointer.</summary>
    public Widget positioningLine = null!;

    // The extremes of the stored candles; they only move apart.
    public float xmax, ymax, xmin, ymin;

    /// <summary>Wicks and bodies by index; those of the forming candle are hidden.</summary>
    public OverLine[] goMaxMin = [], goOpenClose = [];

    /// <summary>Width and height of the chart.</summary>
    private float _a, _b;

    /// <summary>A price times the first, plus the second, is its height above the bottom.</summary>
    private float _tfFactorA, _tfFactorB;

    public void replot()
    {
        clearChart();
        for (var i = 0; i < nb_initial_Ticks; i++)
        {
            xmin = MathF.Min(xmin, x_value[i]);
            xmax = MathF.Max(xmax, x_value[i]);
            ymin = MathF.Min(ymin, y_min_value[i]);
            ymax = MathF.Max(ymax, y_Max_value[i]);
        }

        plotChart();
        subtitle.Text = string.Format(Languages.Translate("{0} ticks"), nb_initial_Ticks);
    }

    public void clearChart()
    {
        foreach (var parent in (SceneObject[])[lines.Object, Hlines.Object])
            for (var i = parent.ChildCount - 1; i >= 0; i--) parent.GetChild(i).Destroy();
        positioningLine.Enabled = false;
    }

    public void plotChart()
    {
        var chart = Get<Widget>()!;
        chart.LayOutNow();
        _a = chart.Width;
        _b = chart.Height;
        _tfFactorA = _b / MathF.Max(0.01f, ymax - ymin);
        _tfFactorB = -ymin * _tfFactorA;

        for (var k = 0; k <= nb__div; k++) AddGridLine(ymin + k / MathF.Max(1, nb__div) * (ymax - ymin));
        for (var i = 0; i <= nb_initial_Ticks; i++) AddCandle(i);
        PlaceLines();
    }

    /// <summary>Gives a candle's body another open and close. One that has not moved counts as falling.</summary>
    public void setMarker_oc(int px, float pyo, float pyc)
    {
        Place(goOpenClose[px], px, pyo, pyc, M_width);
        var color = pyo < pyc ? colUP : colDOWN;
        goOpenClose[px].Color = color;
        goMaxMin[px].Color = color;
    }

    /// <summary>Gives a candle's wick another low and high.</summary>
    public void setMarker_mM(int px, float pym, float pyM) => Place(goMaxMin[px], px, pym, pyM, L_width);

    private void ForgetChart()
    {
        xmax = -1e8f;
        ymax = -1e8f;
        xmin = 1e8f;
        ymin = 1e8f;
        goMaxMin = new OverLine[arraySize];
        goOpenClose = new OverLine[arraySize];
    }

    /// <summary>From the middle of the chart, y up.</summary>
    private Vector2 ToChart(float index, float price) =>
        new(index * _a / MathF.Max(1, xmax) - _a / 2, price * _tfFactorA + _tfFactorB - _b / 2);

    private void AddGridLine(float price)
    {
        var line = Hlines.AddWidget<Panel>("Grid line").Sized(_a, HL_width);
        line.Look = new Look(Palette.Rim, default, 0);
        line.AnchoredPosition = ToChart(0, price) with { X = 0 };
        line.AddNote(Money(price, decimals: 0)).Wide(70).At(Spot.Left, -82).TextAlign = TextAlign.Right;
    }

    private void AddCandle(int i)
    {
        var color = y_Close_value[i] >= y_Open_value[i] ? colUP : colDOWN;
        goMaxMin[i] = AddPart(i, y_min_value[i], y_Max_value[i], L_width, color);
        goOpenClose[i] = AddPart(i, y_Open_value[i], y_Close_value[i], M_width, color);
    }

    private OverLine AddPart(int i, float from, float to, float width, Color color)
    {
        var part = lines.AddWidget<Panel>("Candle").Object.Add<OverLine>();
        part.lineTF = positioningLine;
        part.Color = color;
        Place(part, i, from, to, width);
        part.Object.SetActive(i < nb_initial_Ticks);
        return part;
    }

    private void Place(OverLine part, int i, float from, float to, float width)
    {
        var (start, end) = (ToChart(x_value[i], from), ToChart(x_value[i], to));
        var shape = part.Get<Panel>()!;

        // A candle that has not moved is still a dash.
        shape.Size = new Vector2(width, MathF.Max(2, MathF.Abs(end.Y - start.Y)));
        shape.AnchoredPosition = (start + end) / 2;
        part.UpperPrice = Money(MathF.Max(from, to), decimals: 0);
        part.LowerPrice = Money(MathF.Min(from, to), decimals: 0);
    }

    private void PlaceLines()
    {
        lineH.Size = new Vector2(_a, 3);
        tradingLine.Size = new Vector2(_a, 3);
        lineH.AnchoredPosition = ToChart(0, y_value) with { X = 0 };
        lineH.GetBelow<Label>()!.Text = Money(y_value, decimals: 0);

        tradingLine.Object.SetActive(tradingState != TradingState.None);
        tradingLine.AnchoredPosition = ToChart(0, tradingState == TradingState.Long ? y_buy : y_sell) with { X = 0 };
    }
}
