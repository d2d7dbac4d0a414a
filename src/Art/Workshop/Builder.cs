using System.Collections.Concurrent;
using System.Diagnostics;

namespace Quorrin.Art.Workshop;

/// <summary>Makes all works whose code has changed since the last time.</summary>
public static class Builder
{
    /// <summary>True when every work is in its place. What went wrong is written to the error output, one line each.</summary>
    public static bool Build(string folder)
    {
        var watch = Stopwatch.StartNew();
        var sources = new Sources();
        var output = new OutputFolder(folder);
        var designs = Family.All().SelectMany(family => family.Designs).ToList();
        var waiting = designs.Where(design => !output.IsCurrent(design.Path, sources.KeyOf(design.Family))).ToList();
        if (waiting.Count == 0) return true;

        var errors = new ConcurrentBag<string>();
        // One after another from a common list: the large ones would else end up on one thread.
        Parallel.ForEach(Partitioner.Create(waiting, EnumerablePartitionerOptions.NoBuffering), design =>
        {
            try
            {
                output.Put(design.Path, sources.KeyOf(design.Family), design.Make());
            }
            catch (ArtException error)
            {
                errors.Add(error.Message);
            }
        });

        output.Close(designs.Select(design => design.Path));
        foreach (var error in errors.Order(StringComparer.Ordinal)) Console.Error.WriteLine(error);
        Console.WriteLine($"{waiting.Count - errors.Count} of {designs.Count} works made in {watch.Elapsed.TotalSeconds:0.0} s.");
        return errors.IsEmpty;
    }
}
