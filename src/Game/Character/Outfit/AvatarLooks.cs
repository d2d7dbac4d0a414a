using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Gives an avatar the build, skin and hair that follow from its account's id, so that people differ and every window agrees.
/// </summary>
public class AvatarLooks : Script
{
    /// <summary>The copy of the body's model.</summary>
    public SceneObject body = null!;

    /// <summary>
    /// Shows a random face until the account is known, for those who have to be seen even when the master server does not answer.
    /// </summary>
    public bool shows_without_account;

    private static readonly Dictionary<(string, Color), Material> s_tones = [];

    private Wearer _character = null!;
    private string? _shownFor;

    public Looks Looks { get; private set; } = Looks.Of(Wearer.NoAccount);

    protected override void OnCreate()
    {
        _character = Get<Wearer>()!;
        Get<Outfit>()!.onEquip.Add(Dye);
    }

    // Until the account is known there is nobody to see, rather than a stranger in underwear.
    protected override void OnLateFrame()
    {
        if (_shownFor == _character.player_id) return;

        _shownFor = _character.player_id;
        var isShown = _character.HasAccount || shows_without_account;
        body.Transform.LocalScale = isShown ? Vector3.One : Vector3.Zero;
        if (isShown) Show(Looks.Of(_shownFor));
    }

    /// <summary>Only meshes and materials change; whoever holds a part of the face keeps it.</summary>
    public void Show(Looks looks)
    {
        Looks = looks;
        TakeMeshes(body, looks.Build);
        TakeMeshes(_character.defaultHairMeshes[0]!.Object.Parent!, looks.Hair);
        Dye(body);
    }

    private static void TakeMeshes(SceneObject parts, string model)
    {
        foreach (var node in GameModels.Get(model)!.Nodes)
            if (node.Mesh != null) parts.FindChild(node.Name)!.Get<SkinnedRenderer>()!.Mesh = node.Mesh;
    }

    private void Dye(EquipItem worn)
    {
        if (worn.Object.Has<HairManager>()) Dye(worn.Object);
    }

    private void Dye(SceneObject parts)
    {
        foreach (var part in parts.GetAllBelow<SkinnedRenderer>(inactiveToo: true))
            if (part.Material.Name is "Skin" or "Hair")
                part.Material = Tone(part.Material.Name, part.Material.Name == "Skin" ? Looks.SkinTone : Looks.HairTone);
    }

    private static Material Tone(string name, Color color) =>
        s_tones.TryGetValue((name, color), out var tone) ? tone : s_tones[(name, color)] = new Material(name) { Color = color };
}
