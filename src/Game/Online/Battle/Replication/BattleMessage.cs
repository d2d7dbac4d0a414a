using Corvane.Netcode.Messages;

namespace KorvelEngine.Multiplayer;

/// <summary>A message of an online match. All share one ordered channel, so a hit never overtakes the state before it.</summary>
public abstract class BattleMessage : ComponentMessage
{
    public override byte Channel => 5;
    public override bool Ordered => true;
}
