using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>How many computer fighters of which template an offline match has.</summary>
public class PlayerSpawnSetupData
{
    public PlayerGroup[] playerGroups = [];

    public int TotalPlayerCount => playerGroups.Sum(group => group.playerCount);
}

public record PlayerGroup(Template playerTemplate, int playerCount);
