using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>
/// A player's body, with the hair and skin that clothes may cover. A mesh shows while its counter is 0, and everything that covers it
/// takes 1 away.
/// </summary>
public abstract class Wearer : Script
{
    /// <summary>The id of an avatar whose account is not known yet. Nothing is saved or announced under it.</summary>
    public const string NoAccount = "0";

    /// <summary>Under this id the saved game keeps the player's record and inventories.</summary>
    public string player_id = "";

    public Transform? rootBone;

    /// <summary>What grows on the head while no other hair is worn.</summary>
    public SkinnedRenderer?[] defaultHairMeshes = [];

    public SkinnedRenderer?[] hairMeshes = new SkinnedRenderer?[3];
    public int[] hairMeshesVisibility = new int[3];
    public SkinnedRenderer?[] bodyMeshes = [];
    public int[] bodyMeshesVisibility = [];

    /// <summary>A movement is to be played once, with its name and seconds.</summary>
    public Signal<string, float> onTriggerAnim { get; } = new();

    public bool HasAccount => player_id is not ("" or NoAccount);

    /// <summary>Other hair takes over, and hides under the same hat.</summary>
    public void UpdateHairMeshes(SkinnedRenderer?[] newHairMeshes)
    {
        hairMeshes = newHairMeshes;
        UpdateVisibility(hairMeshes, hairMeshesVisibility);
    }

    /// <param name="item">Says what it covers.</param>
    /// <param name="step">-1 when it is put on, +1 when it is taken off.</param>
    internal void Cover(ItemData item, int step)
    {
        Count(item.headParts, hairMeshesVisibility, step);
        Count(item.bodyParts, bodyMeshesVisibility, step);
        UpdateVisibility(hairMeshes, hairMeshesVisibility);
        UpdateVisibility(bodyMeshes, bodyMeshesVisibility);
    }

    private static void Count(List<bool> staysVisible, int[] counters, int step)
    {
        for (var i = 0; i < Math.Min(staysVisible.Count, counters.Length); i++)
            if (!staysVisible[i]) counters[i] += step;
    }

    private static void UpdateVisibility(SkinnedRenderer?[] meshes, int[] counters)
    {
        for (var i = 0; i < Math.Min(meshes.Length, counters.Length); i++)
        {
            var mesh = meshes[i];
            if (mesh != null) mesh.Object.SetActive(counters[i] >= 0);
        }
    }
}
