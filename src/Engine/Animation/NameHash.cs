namespace Quorrin.Engine.Animation;

/// <summary>Numbers that stand for names, the same in every process, so that they can be sent.</summary>
public static class NameHash
{
    public static int Of(string name)
    {
        var hash = 2166136261u;
        foreach (var sign in name) hash = (hash ^ sign) * 16777619u;
        return (int)hash;
    }
}
