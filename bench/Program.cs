namespace Quorrin.Bench;

internal static class Program
{
    private static int Main()
    {
        Console.Error.WriteLine("Nothing to measure yet.");
        return 2;
    }
}
