using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The turns that are left on a machine, and the button that buys more.</summary>
public abstract class TurnPanel : Script
{
    public Label textTurnCount = null!;
    public Button buttonGetMoreTurn = null!;
    public BuyTurnDialog uiBuyTurn = null!;

    protected override void OnCreate() => buttonGetMoreTurn.Clicked.Add(OnButtonGetMoreTurn_Clicked);

    public void OnButtonGetMoreTurn_Clicked() => uiBuyTurn.Show();

    public abstract void UpdateUIPlayTurnCount();
}
