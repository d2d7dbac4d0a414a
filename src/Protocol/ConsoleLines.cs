namespace KorvelEngine.Game;

/// <summary>What a server prints on its console, as far as the game that started it has to tell it apart.</summary>
public static class ConsoleLines
{
    /// <summary>
    /// Begins a line with a code that gives access to an account: "Code for ana@example.org (ana) to reset password: 123456".
    /// </summary>
    public const string Code = "Code for ";

    public const string ResetPassword = "reset password";
    public const string ConfirmAddress = "confirm the address";

    /// <summary>Stands between the job of a server and its address as soon as it answers there.</summary>
    public const string Listens = " listens on ";
}
