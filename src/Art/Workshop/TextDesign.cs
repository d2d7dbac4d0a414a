using System.Text;

namespace Quorrin.Art.Workshop;

/// <summary>A text file in UTF-8, such as a list or a web page.</summary>
public sealed class TextDesign(Family family, string name, string extension, Func<string> write, Source source)
    : Design(family, name, source)
{
    protected override string Extension => extension;

    protected override byte[] MakeFile() => Encoding.UTF8.GetBytes(write());
}
