/*
 * Lays out the chart window and, beside it, the card for trading, both tied to one
 * GenerateDataStream. AddChart makes that component and hands it the widgets of the chart;
 * AddTrading hands it the labels and the volume field, and ties its methods to the buttons.
 * AddChart has to run first, because Build and AddTrading both write to the component it returns.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>A candlestick chart that fills the window, and a panel to buy and sell on it.</summary>
[Scene("Trading Chart")]
public class TradingChart : Scene
{
    protected override void Build()
    {
        var screen = SampleScreen.Add(Accent.Goods, Palette.Sea);
        // The 428 keeps the card clear of the window: 356 for its width, 40 to the screen's edge
        // and 32 between the two.
        var window = screen.AddWindow("Trading chart", Icons.Coin, 0, 0).Fill(new Sides(48, 48, 428, 48));
        var market = AddChart(window);
        market.subtitle = window.AddNote("", TextStyle.Label).At(Spot.TopRight, 40, 32);
        AddTrading(screen.AddCard(356, padding: 28).At(Spot.TopRight, 40, 48), market);
    }

    private static GenerateDataStream AddChart(Widget window)
    {
        var paper = window.AddWidget<Panel>("Paper").Growing();
        paper.Look = new Look(Palette.Milk, default, 0);
        paper.Corner = 24;

        var chart = paper.AddWidget<Widget>("Chart").Fill(new Sides(92, 52, 108, 52));
        var market = chart.Object.Add<GenerateDataStream>();
        // It looks for the GenerateDataStream and the Widget on its own object, so it has to sit
        // on this one.
        chart.Object.Add<checkResizeRectTansform>();
        market.L_width = 2;

        // Two hundred random steps from the usual start would often end below nothing.
        market.min_seed_value = 350;
        market.max_seed_value = 450;

        market.Hlines = chart.AddWidget<Widget>("Hlines").Fill();
        market.positioningLine = AddLine(chart, "positioningLine", Palette.DarkRim).Fill();
        // Both anchors have x at 0.5 and y runs from 0 to 1, so the line stands at mid-width over
        // the full height, and Width alone makes it 2 thick.
        market.positioningLine.MinAnchor = new Vector2(0.5f, 0);
        market.positioningLine.MaxAnchor = new Vector2(0.5f, 1);
        market.positioningLine.Width = 2;

        market.tradingLine = AddLine(chart, "tradingLine", Palette.Sun);
        market.lineH = AddLine(chart, "positioningLineH", Palette.Glass.WithAlpha(0.45f));
        market.lineH.AddPill("").Tall(34).Wide(88).At(Spot.Right, -98).Pack = Align.Center;
        market.lines = chart.AddWidget<Widget>("lines").Fill();
        return market;
    }

    private static Panel AddLine(Widget chart, string name, Color color)
    {
        var line = chart.AddWidget<Panel>(name).Sized(0, 3);
        line.Look = new Look(color, default, 0);
        return line;
    }

    private static void AddTrading(Column card, GenerateDataStream market)
    {
        card.AddNote("Capital");
        market.capital_txt = card.AddLabel("", TextStyle.Heading1).Named("capital_txt");
        card.AddNote("Profit of the position").After(16);
        market.benefit_txt = card.AddLabel("", TextStyle.Heading2).Named("benefit_txt");

        market.input_Volume_txt = card.AddField("Trade volume").Named("input_volume").After(24);
        // Set before the handler is added, so this first volume does not call changeVolume; later
        // changes of the text do.
        market.input_Volume_txt.Text = "1";
        market.input_Volume_txt.TextChanged.Add(market, _ => market.changeVolume());

        market.buy_txt = AddOffer(card, "Buy", market.performBuy, ButtonKind.Primary).Named("buy_txt");
        market.sell_txt = AddOffer(card, "Sell", market.performSell, ButtonKind.Chosen).Named("sell_txt");
        card.AddButton("Close the position", market.closeTransaction).After(24);
    }

    /// <summary>
    /// Returns the price label rather than the row, since that is what the caller hands to the
    /// market.
    /// </summary>
    private static Label AddOffer(Column card, string deed, Action trade, ButtonKind kind)
    {
        var row = card.AddRow(16).After(24);
        row.AddButton(deed, trade, kind).Wide(150);
        var price = row.AddLabel("", TextStyle.Heading3).Growing();
        price.TextAlign = TextAlign.Right;
        return price;
    }
}
