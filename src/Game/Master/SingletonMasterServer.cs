namespace KorvelEngine.Game;

/// <summary>How a battle server announces itself to the master server. Players' games never use it.</summary>
public class SingletonMasterServer : Singleton;
