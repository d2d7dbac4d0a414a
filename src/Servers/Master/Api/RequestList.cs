namespace Quorrin.Servers.Master;

/// <summary>Lists in requests, which may be missing, have holes, or be long enough to hold up everybody else.</summary>
internal static class RequestList
{
    public static List<T> Check<T>(List<T>? list, int most) where T : class
    {
        if (list?.Count > most) throw new Refusal($"This is too much at once. Please send at most {most}.");
        if (list != null && list.Exists(entry => entry == null)) throw new Refusal("The request has an empty entry.");

        return list ?? [];
    }
}
