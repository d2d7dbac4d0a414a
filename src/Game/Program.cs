namespace KorvelEngine;

internal static class Program
{
    private static int Main()
    {
        Console.Error.WriteLine("Nothing to play yet.");
        return 2;
    }
}
