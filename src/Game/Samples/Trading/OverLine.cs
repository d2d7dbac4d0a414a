using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>The wick or the body of a candle. Under the pointer it shows the prices at its two ends.</summary>
public class OverLine : Script, IPointerListener
{
    /// <summary>The chart's upright line.</summary>
    public Widget lineTF = null!;

    private Widget? _prices;

    public string UpperPrice { get; set; } = "";
    public string LowerPrice { get; set; } = "";

    public Color Color
    {
        set => Get<Panel>()!.Look = new Look(value, default, 0);
    }

    protected override void OnCreate() => Get<Panel>()!.IsTarget = true;

    public bool Handles(PointerAct act) => act is PointerAct.Enter or PointerAct.Exit;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Enter) onEnter();
        else onExit();
    }

    // Hundreds of candles are made at every redraw, so only the one under the pointer gets its labels.
    public void onEnter()
    {
        onExit();
        var candle = Get<Panel>()!;
        lineTF.AnchoredPosition = candle.AnchoredPosition with { Y = 0 };
        lineTF.Enabled = true;

        _prices = candle.AddWidget<Widget>("Prices").Fill();
        _prices.AddPill(UpperPrice).Tall(34).Wide(88).At(Spot.Top, 0, -42).Pack = Align.Center;
        _prices.AddPill(LowerPrice).Tall(34).Wide(88).At(Spot.Bottom, 0, -42).Pack = Align.Center;
        Object.MoveToLast();
    }

    public void onExit()
    {
        lineTF.Enabled = false;
        if (_prices != null) _prices.Object.Destroy();
    }
}
