using System.Diagnostics;

namespace Quorrin.Art.Workshop;

/// <summary>A line of code that an artist has to look at.</summary>
public readonly record struct Source(string File, int Line)
{
    public override string ToString() => $"{Path.GetRelativePath(Environment.CurrentDirectory, File)}:{Line}";

    /// <summary>The line in a family's constructor that is running now.</summary>
    public static Source OfCaller(Family family)
    {
        var frame = new StackTrace(true).GetFrames()
            .First(frame => frame.GetMethod() is { IsConstructor: true } method && method.DeclaringType == family.GetType());
        return new Source(frame.GetFileName() ?? family.GetType().Name, frame.GetFileLineNumber());
    }

    /// <summary>Where the code of a family was when the kit refused something.</summary>
    public static Source? Of(Exception error)
    {
        foreach (var frame in new StackTrace(error, true).GetFrames())
            if (frame.GetFileName() is { } file && !IsShared(file)) return new Source(file, frame.GetFileLineNumber());
        return null;
    }

    private static bool IsShared(string file) => Path.GetFileName(Path.GetDirectoryName(file)) is "Kit" or "Files" or "Workshop" or "Maths";
}

/// <summary>Something is wrong with a model, and the message says where and what to do.</summary>
public sealed class ArtException(Source source, string message) : Exception($"{source}: {message}");
