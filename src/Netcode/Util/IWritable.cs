namespace Corvane.Netcode.Util;

/// <summary>Something that can write itself into a message.</summary>
public interface IWritable
{
    void Write(Writer writer);
}
