using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>Shown while the master server takes the report of a match.</summary>
public class UIPopupWindowLoading : BattleWindow
{
    protected override void Fill(Widget stage) => stage.AddPill("Counting the points", Icons.Reload).At(Spot.Center);
}
