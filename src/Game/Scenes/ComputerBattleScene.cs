using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>A battle of computer fighters alone, for tests and for tuning. It needs no server.</summary>
[Scene(Name)]
public class ComputerBattleScene : BattleScene
{
    public const string Name = "Battle Of Computers";

    protected override bool HasPlayer => false;

    protected override void Build()
    {
        base.Build();
        Add<MatchRecord>("Record");
    }
}
