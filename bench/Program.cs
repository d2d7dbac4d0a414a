namespace Quorrin.Bench;

internal static class Program
{
    private static int Main(string[] args)
    {
        var comparisons = FindComparisons();
        if (args.Length == 0) return List(comparisons);

        var chosen = comparisons.Find(c => c.Name == args[0]);
        if (chosen != null) return Run(chosen);

        Console.Error.WriteLine($"There is no comparison '{args[0]}'. These exist:");
        List(comparisons);
        return 2;
    }

    private static List<Comparison> FindComparisons() =>
        [.. typeof(Program).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Comparison)) && !type.IsAbstract)
            .Select(type => (Comparison)Activator.CreateInstance(type)!)
            .OrderBy(comparison => comparison.Name, StringComparer.Ordinal)];

    private static int List(List<Comparison> comparisons)
    {
        foreach (var comparison in comparisons) Console.WriteLine($"{comparison.Name}: {comparison.Summary}");
        return 0;
    }

    private static int Run(Comparison comparison)
    {
        var figures = new Figures();
        try
        {
            for (var round = 0; round < comparison.Rounds; round++) comparison.Run(figures);
        }
        catch (Exception error)
        {
            // Unhandled it would end this program at once, and the servers that it started would go on.
            Console.Error.WriteLine(error);
            figures.Print(Console.Out);
            return 1;
        }

        return figures.Print(Console.Out) ? 0 : 1;
    }
}
