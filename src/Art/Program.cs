namespace Quorrin.Art;

internal static class Program
{
    private static int Main()
    {
        Console.Error.WriteLine("Name a folder to write to.");
        return 2;
    }
}
