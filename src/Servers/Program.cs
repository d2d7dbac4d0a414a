namespace Quorrin.Servers;

internal static class Program
{
    private static int Main()
    {
        Console.Error.WriteLine("Name a job: master, content or region.");
        return 2;
    }
}
