using System.Globalization;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>A made-up market: a random price as a candlestick chart in its widget, and one position at a time to trade on it.</summary>
public partial class GenerateDataStream : Script
{
    public float initialCapital = 1000;

    /// <summary>How many candles are stored; the one that is forming has this index.</summary>
    public int nb_initial_Ticks = 200;

    /// <summary>When the series is this long, its last candle goes on for ever.</summary>
    public int arraySize = 100000;

    /// <summary>Seconds between two steps of the price.</summary>
    public float tick_latency = 1;

    /// <summary>Seconds of one candle.</summary>
    public float tick_duration = 10;

    /// <summary>Volatility: a step is up to a fifth of it.</summary>
    public float vol = 10;

    public float min_seed_value = 100;
    public float max_seed_value = 200;

    /// <summary>Half the spread between buying and selling.</summary>
    public float fork = 1;

    public Label buy_txt = null!, sell_txt = null!, capital_txt = null!, benefit_txt = null!, subtitle = null!;
    public TextField input_Volume_txt = null!;

    public float[] x_value = [], y_Open_value = [], y_Close_value = [], y_min_value = [], y_Max_value = [];

    /// <summary>The price now.</summary>
    public float y_value;

    public float capital;
    public float set_buy, set_sel;
    public float y_buy, y_sell;
    public int val_volume = 1;
    public TradingState tradingState;

    // So that the first physics step moves the price.
    private float _elapsed = 100000;
    private float _elapsed2;

    private float Profit => val_volume * PriceGain;

    private float PriceGain => tradingState switch
    {
        TradingState.Long => y_value - y_buy,
        TradingState.Short => y_sell - y_value,
        _ => 0,
    };

    protected override void OnFirstFrame()
    {
        capital = initialCapital;
        updateCaptital(0);
        generate_initial_data();
        changeVolume();
        updateTradingValues();
        replot();
    }

    protected override void OnPhysicsStep()
    {
        _elapsed += Time.Step;
        _elapsed2 += Time.Step;
        if (_elapsed <= tick_latency) return;

        _elapsed = 0;
        StepPrice();
        if (_elapsed2 > tick_duration && nb_initial_Ticks + 1 < arraySize) EndCandle();
    }

    public void generate_initial_data()
    {
        nb_initial_Ticks = Math.Clamp(nb_initial_Ticks, 1, arraySize - 1);
        x_value = new float[arraySize];
        y_Open_value = new float[arraySize];
        y_Close_value = new float[arraySize];
        y_min_value = new float[arraySize];
        y_Max_value = new float[arraySize];
        ForgetChart();

        var low = Chance.Shared.Range(min_seed_value, max_seed_value);
        for (var i = 0; i < nb_initial_Ticks; i++)
        {
            low += Chance.Shared.Range(-vol, vol);
            var high = MathF.Round(low * Chance.Shared.Range(vol / 1000 + 1, vol / 100 + 1));
            x_value[i] = i;
            y_Open_value[i] = Chance.Shared.Range(low, high);
            y_Close_value[i] = Chance.Shared.Range(low, high);
            y_min_value[i] = low;
            y_Max_value[i] = high;
        }

        y_value = Chance.Shared.Range(low, y_Max_value[nb_initial_Ticks - 1]);
        BeginCandle();
    }

    public void updateTradingValues()
    {
        set_sel = y_value - fork;
        set_buy = y_value + fork;
        buy_txt.Text = Money(set_buy);
        sell_txt.Text = Money(set_sel);
        benefit_txt.Text = Money(Profit);
        benefit_txt.Color = tradingState == TradingState.None ? Color.Black : PriceGain > 0 ? colUP : colDOWN;
    }

    /// <summary>Takes the place of a position that is open.</summary>
    public void performBuy()
    {
        y_buy = set_buy;
        Trade(TradingState.Long);
    }

    /// <inheritdoc cref="performBuy"/>
    public void performSell()
    {
        y_sell = set_sel;
        Trade(TradingState.Short);
    }

    public void closeTransaction()
    {
        updateCaptital(Profit);
        Trade(TradingState.None);
    }

    public void updateCaptital(float delta)
    {
        capital += delta;
        capital_txt.Text = Money(capital);
    }

    /// <summary>What is no whole number leaves the volume as it was.</summary>
    public void changeVolume()
    {
        if (int.TryParse(input_Volume_txt.Text, CultureInfo.InvariantCulture, out var volume)) val_volume = volume;
    }

    // Adding 0 turns a negative zero into a plain one.
    private static string Money(float amount, int decimals = 2) =>
        "$" + (Math.Round(amount, decimals) + 0).ToString("0.##", CultureInfo.InvariantCulture);

    private void Trade(TradingState state)
    {
        tradingState = state;
        updateTradingValues();
        PlaceLines();
    }

    // The last stored candle shows the one that is forming.
    private void StepPrice()
    {
        y_value += Chance.Shared.Range(-vol / 5, vol / 5);
        updateTradingValues();

        var last = nb_initial_Ticks - 1;
        y_min_value[last] = MathF.Min(y_min_value[last], y_value);
        y_Max_value[last] = MathF.Max(y_Max_value[last], y_value);
        if (y_min_value[last] < ymin || y_Max_value[last] > ymax) replot();

        PlaceLines();
        setMarker_oc(last, y_Open_value[nb_initial_Ticks], y_value);
        setMarker_mM(last, y_min_value[last], y_Max_value[last]);
    }

    private void EndCandle()
    {
        y_Close_value[nb_initial_Ticks++] = y_value;
        _elapsed2 = 0;
        BeginCandle();
        replot();
    }

    private void BeginCandle()
    {
        x_value[nb_initial_Ticks] = nb_initial_Ticks;
        y_Open_value[nb_initial_Ticks] = y_value;
        y_min_value[nb_initial_Ticks] = y_value;
        y_Max_value[nb_initial_Ticks] = y_value;
    }
}

public enum TradingState { None = 0, Long = 1, Short = 2 }
