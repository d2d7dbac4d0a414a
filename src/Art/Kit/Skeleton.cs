namespace Quorrin.Art.Kit;

/// <summary>A joint: its name, its parent's place in the list (-1 for the first), and where it is at rest.</summary>
public readonly record struct Bone(string Name, int Parent, Vector3 Position);

/// <summary>Joints in a tree, parents before children. At rest none of them is turned.</summary>
public sealed class Skeleton
{
    public IReadOnlyList<Bone> Bones => _bones;

    private readonly List<Bone> _bones = [];

    public Skeleton(string root = "Root") => _bones.Add(new Bone(root, -1, Vector3.Zero));

    public int this[string name]
    {
        get
        {
            var place = _bones.FindIndex(bone => bone.Name == name);
            return place >= 0
                ? place
                : throw new ArgumentException($"There is no bone '{name}'; there are {string.Join(", ", _bones.Select(b => b.Name))}.");
        }
    }

    public Skeleton Add(string name, string parent, float x, float y, float z)
    {
        _bones.Add(new Bone(name, this[parent], new Vector3(x, y, z)));
        return this;
    }

    /// <summary>Adds "NAME.R" and its mirror image "NAME.L". A parent that has sides itself is named without them.</summary>
    public Skeleton AddPair(string name, string parent, float x, float y, float z)
    {
        var hasSides = _bones.Exists(bone => bone.Name == $"{parent}.R");
        Add($"{name}.R", hasSides ? $"{parent}.R" : parent, x, y, z);
        return Add($"{name}.L", hasSides ? $"{parent}.L" : parent, -x, y, z);
    }

    /// <summary>Where a bone sits on its parent.</summary>
    public Vector3 Offset(int bone) =>
        _bones[bone].Parent < 0 ? _bones[bone].Position : _bones[bone].Position - _bones[_bones[bone].Parent].Position;
}
