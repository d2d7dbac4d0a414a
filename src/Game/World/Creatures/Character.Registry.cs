using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// Finding animals, making new ones, and putting saved ones back.
public partial class Character
{
    private static readonly List<Character> s_characterList = Statics.List<Character>();

    public static new List<Character> GetAll() => s_characterList;
    public static List<Character> GetAllOf(CharacterData data) => s_characterList.FindAll(one => one.data == data);
    public static new Character? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_characterList, pos, range);
    public static Character? GetByUID(string? uid) => string.IsNullOrEmpty(uid) ? null : s_characterList.Find(one => one.GetUID() == uid);

    public static Character? GetByNftcharacterId(string? nft_id) =>
        string.IsNullOrEmpty(nft_id) ? null : s_characterList.Find(one => one.nftcharacter_id == nft_id);

    /// <summary>The living ones.</summary>
    public static int CountInRange(Vector3 pos, float range) => CountInRange(null, pos, range);

    /// <summary>The living ones of a kind; of every kind for null.</summary>
    public static int CountInRange(CharacterData? data, Vector3 pos, float range)
    {
        var count = 0;
        foreach (var one in s_characterList)
            if ((data == null || one.data == data) && !one.IsDead() && Vector3.Distance(one.Position, pos) < range) count++;

        return count;
    }

    /// <summary>Turned to the camera as it first stands.</summary>
    public static Character Create(CharacterData data, Vector3 pos, string nft_id = "") =>
        Create(data, pos, Angles.FromEuler(0, 180, 0), nft_id);

    public static Character Create(CharacterData data, Vector3 pos, Quaternion rot, string nft_id = "") =>
        Make(data, AddRecord(data, pos, rot, home: pos).uid, pos, rot, null, nft_id);

    /// <summary>One that is yet to be placed; it gets its record when it is.</summary>
    public static Character CreateBuildMode(CharacterData data, Vector3 pos) => Make(data, "", pos, Quaternion.Identity, null, "");

    /// <summary>Puts a saved one back. Null when it lives in another scene or its definition is gone.</summary>
    public static Character? Spawn(string uid, SceneObject? parent, string nft_id = "")
    {
        if (PlayerData.LoadLast().GetCharacter(uid) is not { } saved || CharacterData.Get(saved.character_id) is not { } data) return null;

        if (saved.scene != SceneNav.GetCurrentScene()) return null;

        var restored = Make(data, uid, saved.pos, saved.rot, parent, nft_id);
        if (!saved.has_home) SetHome(saved, saved.pos);
        restored.Home = saved.home;
        return restored;
    }

    /// <summary>Puts back what belongs to the scene, under its own id and without a record.</summary>
    internal static SceneObject Revive(CharacterData data, RegrowthData killed)
    {
        var revived = Make(data, killed.uid, killed.pos, killed.rot, null, "");
        revived.was_spawned = false;
        return revived.Object;
    }

    private static TrainedCharacterData AddRecord(CharacterData data, Vector3 pos, Quaternion rot, Vector3 home)
    {
        var record = PlayerData.LoadLast().AddCharacter(data.id, SceneNav.GetCurrentScene(), pos, rot);
        SetHome(record, home);
        return record;
    }

    private static void SetHome(TrainedCharacterData record, Vector3 home)
    {
        record.home = home;
        record.has_home = true;
    }

    private static Character Make(CharacterData data, string uid, Vector3 pos, Quaternion rot, SceneObject? parent, string nft_id)
    {
        var made = Restore(data.character_prefab, uid, SceneNav.GetCurrentScene(), pos, rot, parent)!.Get<Character>()!;
        made.data = data;
        made.was_spawned = true;
        made.nftcharacter_id = nft_id;
        return made;
    }
}
