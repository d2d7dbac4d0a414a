namespace KorvelEngine.Editor;

/// <summary>A component of a placed object that needs the id under which the master server knows that object.</summary>
public interface IPlacedListener
{
    /// <summary>Comes before the first hook, also in a sleeping chunk.</summary>
    void SetId(string id);
}
