namespace KorvelEngine.Game;

/// <summary>What a server prints on its console, as far as the game that started it has to tell it apart.</summary>
public static class ConsoleLines
{
    /// <summary>Begins a line with a code that gives access to an account.</summary>
    public const string Code = "Code for ";
}
