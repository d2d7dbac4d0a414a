using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A trigger that leads out of the scene, and the place where those arrive who come in by it.</summary>
public class ExitZone : Script
{
    /// <summary>Empty for a place where people only arrive.</summary>
    public string scene = "";

    /// <summary>The exit of that scene at which they come in.</summary>
    public int go_to_index;

    /// <summary>From 1 on.</summary>
    public int entry_index = 1;

    /// <summary>From here to where people arrive.</summary>
    public Vector3 entry_offset;

    // Or whoever arrives inside it would be sent straight back.
    private const float GraceSeconds = 0.1f;

    private static readonly List<ExitZone> s_exitList = Statics.List<ExitZone>();

    private double _createdAt;

    public static ExitZone? GetIndex(int index) => s_exitList.Find(exit => exit.entry_index == index);

    protected override void OnCreate()
    {
        s_exitList.Add(this);
        _createdAt = Time.Now;
    }

    protected override void OnTriggerBegin(Collider other)
    {
        if (Time.Now - _createdAt > GraceSeconds && Zone.LocalPlayerOf(other) != null) EnterZone();
    }

    protected override void OnDestroy() => s_exitList.Remove(this);

    public void EnterZone()
    {
        var game = TheGame.Get();
        if (game != null && !string.IsNullOrWhiteSpace(scene)) game.TransitionToScene(scene, go_to_index);
    }
}
