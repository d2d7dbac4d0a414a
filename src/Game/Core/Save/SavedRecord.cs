namespace KorvelEngine;

/// <summary>A part of the saved game. It adds no field, so the file does not know of it.</summary>
public abstract class SavedRecord
{
    /// <summary>A record that holds maps or other records overrides this and copies them too.</summary>
    internal virtual SavedRecord Copy() => (SavedRecord)MemberwiseClone();
}
