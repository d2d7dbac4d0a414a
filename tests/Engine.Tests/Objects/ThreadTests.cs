/*
 * Tries six deeds on a second thread, from making an object to asking the physics, and checks that
 * they are refused and leave the crate as it was. Join comes before the list of errors is read,
 * and the frame after it would carry out a Destroy that had slipped through.
 */
using System.Numerics;

namespace Quorrin.Engine.Tests;

public class ThreadTests
{
    [Fact]
    public void Another_thread_can_neither_make_nor_move_nor_destroy_nor_query()
    {
        using var world = new TestWorld();
        var crate = new SceneObject("Crate");
        Action[] deeds =
        [
            () => _ = new SceneObject("Stowaway"),
            () => crate.Position = Vector3.One,
            () => crate.Add<BoxCollider>(),
            crate.Destroy,
            () => Physics.Ray(Vector3.Zero, Vector3.UnitY, out _),
            () => Physics.OverlapsSphere(Vector3.Zero, 1),
        ];

        var errors = new List<Exception?>();
        var other = new Thread(() => errors.AddRange(deeds.Select(deed => Record.Exception(deed))));
        other.Start();
        other.Join();
        world.Frame();

        // A deed that throws nothing is recorded as null and fails here too, as there is no
        // message to search.
        Assert.All(errors, error => Assert.Contains("MainThread.Run", error?.Message));
        Assert.Equal(Vector3.Zero, crate.Position);
        Assert.False(crate.IsDestroyed);
    }
}
