using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A player's avatar.</summary>
public class PlayerCharacter : Script
{
    /// <summary>Under this id the saved game keeps the player's record and inventories.</summary>
    public string player_id = "";

    /// <summary>Where it looks, on the flat.</summary>
    public Vector3 facing = Vector3.UnitZ;

    public bool is_dead;

    private static readonly List<PlayerCharacter> players_list = Statics.List<PlayerCharacter>();

    public static List<PlayerCharacter> GetAll() => players_list;

    /// <summary>The one that this program plays, or null.</summary>
    public static PlayerCharacter? GetFirst() => players_list.Count > 0 ? players_list[0] : null;

    public PlayerCharacterData Data => PlayerCharacterData.Get(player_id);

    protected override void OnCreate() => players_list.Add(this);
    protected override void OnDestroy() => players_list.Remove(this);

    public bool IsDead() => is_dead;

    public void FaceTorward(Vector3 pos)
    {
        var way = (pos - Position).Flat();
        if (way.Length() > 0.01f) facing = way.Normalized();
    }
}
