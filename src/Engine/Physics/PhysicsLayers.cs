namespace Quorrin.Engine;

/// <summary>Which layers bump into which. All do, until somebody switches a pair off; a scene load switches them on again.</summary>
internal static class PhysicsLayers
{
    private static readonly int[] s_apart = new int[32];

    static PhysicsLayers() => Statics.OnReset(Reset);

    public static bool DoCollide(int a, int b) => (s_apart[a] & 1 << b) == 0;

    /// <summary>The mask of all layers that bump into one.</summary>
    public static int MaskFor(int layer) => ~s_apart[layer];

    public static void SetCollide(int a, int b, bool collide)
    {
        if (DoCollide(a, b) == collide) return;

        Set(a, b, collide);
        Set(b, a, collide);
        PhysicsWorld.ForgetContacts();
    }

    public static void Reset() => Array.Clear(s_apart);

    private static void Set(int a, int b, bool collide)
    {
        if (collide) s_apart[a] &= ~(1 << b);
        else s_apart[a] |= 1 << b;
    }
}
