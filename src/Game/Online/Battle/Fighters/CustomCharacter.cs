namespace Combat.Addons;

/// <summary>A fighter of the battle modes. It binds its input in its first frame, when the match has given it a player id.</summary>
public class CustomCharacter : Fighter
{
    protected override void OnFirstFrame() => BindInput();
}
