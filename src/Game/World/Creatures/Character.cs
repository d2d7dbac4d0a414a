using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>An animal.</summary>
public class Character : Craftable
{
    public CharacterData? data;

    public override IdData? GetData() => data;

    public bool HasGroup(GroupData? group) => data?.HasGroup(group) == true;

    /// <summary>A copy of which nothing is saved until its <see cref="Buildable"/> is finished.</summary>
    public static Character CreateBuildMode(CharacterData data, Vector3 pos)
    {
        var animal = Template.Get(data.character_prefab)!.Make(pos).Get<Character>()!;
        animal.data = data;
        animal.Get<Buildable>()!.onBuild.Add(animal, () => animal.Get<UniqueID>()!.SetUID(
            PlayerData.LoadLast().AddCharacter(data.id, SceneNav.GetCurrentScene(), animal.Position, animal.Rotation).uid));
        return animal;
    }

    public static SceneObject? Create(CharacterData data, Vector3 pos) =>
        Spawn(PlayerData.LoadLast().AddCharacter(data.id, SceneNav.GetCurrentScene(), pos, Quaternion.Identity).uid, null);

    /// <summary>Puts a saved one back. Null when it lives in another scene or its definition is gone.</summary>
    public static SceneObject? Spawn(string uid, SceneObject? parent)
    {
        if (PlayerData.LoadLast().GetCharacter(uid) is not { } saved || CharacterData.Get(saved.character_id) is not { } data) return null;

        var restored = Restore(data.character_prefab, uid, saved.scene, saved.pos, saved.rot, parent);
        if (restored != null) restored.Get<Character>()!.data = data;
        return restored;
    }
}
