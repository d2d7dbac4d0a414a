namespace Quorrin.Art.Kit;

/// <summary>How a body stands at one moment: a turn for each bone, and where the bones are that move.</summary>
public sealed class Pose
{
    public Skeleton Skeleton { get; }

    /// <summary>Turns of the bones, each against its parent.</summary>
    public Quaternion[] Turns { get; }

    /// <summary>How far bones are moved from their place on the parent.</summary>
    public Vector3[] Moves { get; }

    public Pose(Skeleton skeleton)
    {
        Skeleton = skeleton;
        Turns = Enumerable.Repeat(Quaternion.Identity, skeleton.Bones.Count).ToArray();
        Moves = new Vector3[skeleton.Bones.Count];
    }

    public Pose Copy()
    {
        var copy = new Pose(Skeleton);
        Turns.CopyTo(copy.Turns, 0);
        Moves.CopyTo(copy.Moves, 0);
        return copy;
    }

    /// <summary>Sets a bone's turn in degrees about z, then x, then y.</summary>
    public Pose Turn(string bone, float x, float y, float z)
    {
        Turns[Skeleton[bone]] = Angles.FromEuler(x, y, z);
        return this;
    }

    /// <summary>Turns a bone further from where it is, about the axes of its parent.</summary>
    public Pose TurnMore(string bone, float x, float y, float z)
    {
        var place = Skeleton[bone];
        Turns[place] = Quaternion.Normalize(Angles.FromEuler(x, y, z) * Turns[place]);
        return this;
    }

    public Pose Move(string bone, float x, float y, float z)
    {
        Moves[Skeleton[bone]] = new Vector3(x, y, z);
        return this;
    }

    public static Pose Between(Pose a, Pose b, float t)
    {
        var pose = new Pose(a.Skeleton);
        for (var i = 0; i < pose.Turns.Length; i++)
        {
            pose.Turns[i] = Quaternion.Slerp(a.Turns[i], b.Turns[i], t);
            pose.Moves[i] = Vector3.Lerp(a.Moves[i], b.Moves[i], t);
        }

        return pose;
    }

    /// <summary>Where each bone is and how it is turned, in the space of the whole body.</summary>
    public (Vector3 Position, Quaternion Turn)[] Places()
    {
        var places = new (Vector3 Position, Quaternion Turn)[Turns.Length];
        for (var i = 0; i < places.Length; i++)
        {
            var parent = Skeleton.Bones[i].Parent;
            var offset = Skeleton.Offset(i) + Moves[i];
            places[i] = parent < 0
                ? (offset, Turns[i])
                : (places[parent].Position + Vector3.Transform(offset, places[parent].Turn), places[parent].Turn * Turns[i]);
        }

        return places;
    }

    /// <summary>What carries points at rest to where this pose has them.</summary>
    public Matrix4x4[] Matrices()
    {
        var places = Places();
        return [.. places.Select((place, i) =>
            Matrix4x4.CreateTranslation(-Skeleton.Bones[i].Position)
            * Matrix4x4.CreateFromQuaternion(place.Turn)
            * Matrix4x4.CreateTranslation(place.Position))];
    }

    /// <summary>
    /// Bends a limb of two bones so that its end joint comes to a point, as near as its length allows. The middle joint
    /// points towards the bend. All in the space of the whole body.
    /// </summary>
    public Pose Reach(string upper, string lower, string end, Vector3 goal, Vector3 bend) =>
        Reach(upper, lower, Skeleton.Offset(Skeleton[end]), goal, bend);

    /// <summary>The same for a limb whose end is no joint; it is given as an offset from the lower bone.</summary>
    public Pose Reach(string upper, string lower, Vector3 end, Vector3 goal, Vector3 bend)
    {
        var u = Skeleton[upper];
        var l = Skeleton[lower];
        var places = Places();
        var root = places[u].Position;
        var upperLength = Skeleton.Offset(l).Length();
        var lowerLength = end.Length();

        var way = goal - root;
        var distance = Math.Clamp(way.Length(), MathF.Abs(upperLength - lowerLength) + 0.002f, upperLength + lowerLength - 0.0005f);
        var along = way.Normalized();
        var aside = (bend - along * Vector3.Dot(bend, along)).Normalized();

        var cos = (upperLength * upperLength + distance * distance - lowerLength * lowerLength) / (2 * upperLength * distance);
        var joint = root + (along * cos + aside * MathF.Sqrt(MathF.Max(0, 1 - cos * cos))) * upperLength;
        var parentTurn = Skeleton.Bones[u].Parent < 0 ? Quaternion.Identity : places[Skeleton.Bones[u].Parent].Turn;

        Turns[u] = TurnTo(Skeleton.Offset(l), joint - root, parentTurn);
        Turns[l] = TurnTo(end, root + along * distance - joint, parentTurn * Turns[u]);
        return this;
    }

    /// <summary>The turn against a parent that brings a bone from its rest direction to a direction in the body's space.</summary>
    private static Quaternion TurnTo(Vector3 rest, Vector3 direction, Quaternion parent) =>
        Angles.FromTo(rest, Vector3.Transform(direction, Quaternion.Conjugate(parent)));

    /// <summary>Turns a bone so that it stands this way in the space of the whole body, whatever its parents do.</summary>
    public Pose Face(string bone, Quaternion turn)
    {
        var place = Skeleton[bone];
        var parent = Skeleton.Bones[place].Parent;
        Turns[place] = Quaternion.Normalize(Quaternion.Conjugate(parent < 0 ? Quaternion.Identity : Places()[parent].Turn) * turn);
        return this;
    }
}
