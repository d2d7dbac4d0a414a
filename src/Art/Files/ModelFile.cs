/*
 * Turns a model into the bytes of a glTF file with one scene and one root node. Write makes a
 * ModelFile for each call; its constructor builds the nodes of the bones and the skin, and then
 * parts, spots and clips are added to the same ModelRoot. That order matters, because parts take
 * the skin if there is one, and spots and clips look up bones by their place in _bones. Names are
 * checked last, when every node exists, and then the file is validated and written.
 */
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;
using GltfMesh = SharpGLTF.Schema2.Mesh;
using Mesh = Quorrin.Art.Kit.Mesh;

namespace Quorrin.Art.Files;

/// <summary>
/// Writes a model as a .glb. Files are right-handed, the game is left-handed: x of points and y, z of turns change sign,
/// triangles change their winding, and texture coordinates count from the top.
/// </summary>
public sealed class ModelFile
{
    private const string FarSuffix = ".far";
    /// <summary>
    /// Clips are sampled at about this step before Keys.Thin drops the keys that straight lines
    /// cover.
    /// </summary>
    private const float SecondsBetweenKeys = 1 / 30f;

    private readonly ModelRoot _file = ModelRoot.CreateModel();
    private readonly Model _model;
    private readonly Node _root;
    /// <summary>
    /// By material name. Parts that share a name share one material, with the tint of the part that
    /// asked first.
    /// </summary>
    private readonly Dictionary<string, Material> _materials = [];
    /// <summary>
    /// In the order of skeleton.Bones, so a bone's number there is also its place here and its
    /// joint number in the skin.
    /// </summary>
    private readonly List<Node> _bones = [];
    private readonly Skin? _skin;

    private ModelFile(string name, Model model)
    {
        _model = model;
        _root = _file.UseScene(name).CreateNode(name);
        // Without a skeleton _skin stays null and _bones empty: parts get no joints, spots hang on
        // the root and clips get no channels.
        if (model.Skeleton is not { } skeleton) return;

        foreach (var bone in skeleton.Bones) AddBone(skeleton, bone);
        _skin = _file.CreateSkin("Skin");
        // The joints must keep the order of _bones, because JOINTS_0 holds the bone numbers of the
        // vertices unchanged.
        _skin.BindJoints([.. _bones]);
    }

    /// <summary>The bytes of the file. Parts of the far model take the names of the near ones with ".far" behind.</summary>
    public static byte[] Write(string name, Model model, Model? far = null, JsonObject? extras = null)
    {
        var file = new ModelFile(name, model);
        foreach (var part in model.Parts) file.AddPart(part, part.Name);
        foreach (var part in far?.Parts ?? []) file.AddPart(part, part.Name + FarSuffix);
        foreach (var spot in model.Spots) file.AddSpot(spot);
        foreach (var clip in model.Clips) file.AddClip(clip);
        file._root.Extras = extras;
        file.CheckNames();

        var bytes = file._file.WriteGLB(new WriteSettings { MergeBuffers = true, Validation = SharpGLTF.Validation.ValidationMode.Strict });
        return [.. bytes];
    }

    /// <summary>
    /// Use this for points and offsets, and the overload for turns; a node whose turn and place
    /// were treated differently would stand wrongly.
    /// </summary>
    private static Vector3 Mirrored(Vector3 v) => v with { X = -v.X };

    /// <summary>
    /// Mirroring x leaves a turn about x as it is and reverses turns about y and z. A quarter turn
    /// about y that took +z to +x then takes +z to -x.
    /// </summary>
    private static Quaternion Mirrored(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

    private void AddBone(Skeleton skeleton, Bone bone)
    {
        // A parent has to stand before its children in skeleton.Bones, since its node is taken
        // from the list built so far. A negative number means that the bone hangs on the root.
        var parent = bone.Parent < 0 ? _root : _bones[bone.Parent];
        var node = parent.CreateNode(bone.Name);
        // _bones.Count is still the number of this bone here, so the node may be added to the list
        // only afterwards. At rest a bone has an offset from its parent but no turn.
        node.LocalTransform = Matrix4x4.CreateTranslation(Mirrored(skeleton.Offset(_bones.Count)));
        _bones.Add(node);
    }

    private void AddPart(Part part, string name)
    {
        var node = _root.CreateNode(name);
        node.Mesh = ToFile(part, name);
        if (_skin != null) node.Skin = _skin;
        if (part.IsSpare) node.Extras = new JsonObject { ["spare"] = true };
    }

    private GltfMesh ToFile(Part part, string name)
    {
        // Twins are joined before anything is written, so that the attributes and the indices
        // below count the same vertices.
        var shape = JoinTwins(part.Mesh);
        var vertices = shape.Vertices;
        var mesh = _file.CreateMesh(name);
        var surface = mesh.CreatePrimitive();
        surface.Material = MaterialOf(part);

        Add("POSITION", DimensionType.VEC3, vertices.SelectMany(v => Floats(-v.Position.X, v.Position.Y, v.Position.Z)));
        Add("NORMAL", DimensionType.VEC3, vertices.SelectMany(v => Floats(-v.Normal.X, v.Normal.Y, v.Normal.Z)));
        Add("COLOR_0", DimensionType.VEC4, vertices.SelectMany(ColorBytes), EncodingType.UNSIGNED_BYTE, true);
        // The second colour set carries no colour but the finish: gloss, glow, sway and
        // translucency, in this order.
        Add("COLOR_1", DimensionType.VEC4, vertices.SelectMany(FinishBytes), EncodingType.UNSIGNED_BYTE, true);
        // Left out when every vertex has its texture coordinates at zero, which saves eight bytes
        // a vertex.
        if (vertices.Exists(v => v.Texture != Vector2.Zero))
            Add("TEXCOORD_0", DimensionType.VEC2, vertices.SelectMany(v => Floats(v.Texture.X, 1 - v.Texture.Y)));
        if (_skin != null)
        {
            Add("JOINTS_0", DimensionType.VEC4, vertices.SelectMany(v => Bones(v.Bones).Select(b => b.Bone)), EncodingType.UNSIGNED_BYTE);
            Add("WEIGHTS_0", DimensionType.VEC4, vertices.SelectMany(v => WeightBytes(v.Bones)), EncodingType.UNSIGNED_BYTE, true);
        }

        surface.SetIndexAccessor(Indices(shape));
        return mesh;

        void Add(string name, DimensionType size, IEnumerable<byte> bytes, EncodingType encoding = EncodingType.FLOAT,
            bool normalized = false)
        {
            // Each attribute gets a tightly packed view of its own, so the bytes must be exactly
            // vertices.Count times the size of one element.
            var accessor = _file.CreateAccessor();
            var view = _file.UseBufferView(bytes.ToArray(), 0, null, 0, BufferMode.ARRAY_BUFFER);
            accessor.SetVertexData(view, 0, vertices.Count, new AttributeFormat(size, encoding, normalized));
            surface.SetVertexAccessor(name, accessor);
        }
    }

    /// <summary>Shapes that meet bring the same vertex more than once, and the game would work it out as often in every frame.</summary>
    private static Mesh JoinTwins(Mesh mesh)
    {
        var joined = new Mesh();
        // The key is the vertex as the file will hold it, with colours, finish and weights already
        // rounded to bytes. Colours of 0.500 and 0.501 both become 128 and so don't keep two
        // vertices apart, while positions, normals and texture coordinates must be equal as
        // floats.
        var places = new Dictionary<(Vector3, Vector3, Vector2, uint, uint, uint, uint), int>();
        var newPlaces = mesh.Vertices.ConvertAll(vertex =>
        {
            var inFile = InFile(vertex);
            // places.Count is read before the entry is added, so it is the index the vertex gets
            // in the joined list. Vertices A, B, A yield 0, 1, 0.
            if (places.TryAdd(inFile, places.Count)) joined.Vertices.Add(vertex);
            return places[inFile];
        });
        joined.Corners.AddRange(mesh.Corners.Select(corner => newPlaces[corner]));
        return joined;
    }

    private static (Vector3, Vector3, Vector2, uint, uint, uint, uint) InFile(Vertex v)
    {
        return (v.Position, v.Normal, v.Texture, Pack(ColorBytes(v)), Pack(FinishBytes(v)),
            Pack([.. Bones(v.Bones).Select(b => b.Bone)]), Pack(WeightBytes(v.Bones)));

        // Four bytes become one number because tuples compare arrays by reference, and no two
        // vertices would ever match.
        static uint Pack(byte[] four) => BitConverter.ToUInt32(four);
    }

    private Accessor Indices(Mesh mesh)
    {
        var bytes = new List<byte>(mesh.Corners.Count * 4);
        // The last two corners of each triangle are swapped, 0, 1, 2 to 0, 2, 1, because mirrored
        // points would otherwise show their backs. The number of corners must be a multiple of
        // three.
        for (var i = 0; i < mesh.Corners.Count; i += 3)
            foreach (var corner in (ReadOnlySpan<int>)[mesh.Corners[i], mesh.Corners[i + 2], mesh.Corners[i + 1]])
                bytes.AddRange(BitConverter.GetBytes(corner));

        var accessor = _file.CreateAccessor();
        var view = _file.UseBufferView(bytes.ToArray(), 0, null, 0, BufferMode.ELEMENT_ARRAY_BUFFER);
        accessor.SetIndexData(view, 0, mesh.Corners.Count, IndexEncodingType.UNSIGNED_INT);
        return accessor;
    }

    private static IEnumerable<byte> Floats(params float[] values) => values.SelectMany(BitConverter.GetBytes);

    /// <summary>
    /// Values outside 0 to 1 are cut off first, as the cast would wrap them or lose them. 0.25
    /// gives 63.75 and so 64.
    /// </summary>
    private static byte Byte(float part) => (byte)MathF.Round(Math.Clamp(part, 0, 1) * 255);

    private static byte[] ColorBytes(Vertex v) => [Byte(v.Color.R), Byte(v.Color.G), Byte(v.Color.B), Byte(v.Openness)];

    private static byte[] FinishBytes(Vertex v) =>
        [Byte(v.Finish.Gloss), Byte(v.Finish.Glow), Byte(v.Finish.Sway), Byte(v.Finish.Translucency)];

    private static BoneWeight[] Bones(BoneWeights weights) => ((ReadOnlySpan<BoneWeight>)weights).ToArray();

    /// <summary>Four bytes that sum to exactly 255; the strongest bone takes what rounding leaves over.</summary>
    private static byte[] WeightBytes(BoneWeights weights)
    {
        var bytes = Bones(weights).Select(b => Byte(b.Weight)).ToArray();
        // Weights of 0.5, 0.25, 0.25 and 0 round to 128, 64, 64 and 0, one too many, so the first
        // becomes 127. It is the first that gives way, so the strongest bone has to stand there.
        // With no weight at all the first gets 255.
        bytes[0] = (byte)(255 - bytes[1] - bytes[2] - bytes[3]);
        return bytes;
    }

    private Material MaterialOf(Part part)
    {
        if (_materials.TryGetValue(part.Material, out var material)) return material;

        material = _file.CreateMaterial(part.Material);
        material.InitializePBRMetallicRoughness();
        // glTF takes a material for full metal unless told otherwise.
        material.FindChannel("MetallicRoughness")!.Value.SetFactor("MetallicFactor", 0);
        // The base colour factor of glTF is linear and multiplies the vertex colours, so white for
        // a part without a tint leaves them unchanged.
        var tint = (part.Tint ?? Color.White).ToLinear();
        var channel = material.FindChannel("BaseColor")!.Value;
        channel.Color = new Vector4(tint, 1);
        return _materials[part.Material] = material;
    }

    private void AddSpot(Spot spot)
    {
        var parent = _root;
        var offset = spot.Position;
        if (spot.Bone != null && _model.Skeleton is { } skeleton)
        {
            parent = _bones[skeleton[spot.Bone]];
            // The spot's position is measured in the model, but its node hangs on the bone. As
            // bones have no turn at rest, subtracting the bone's position is enough.
            offset -= skeleton.Bones[skeleton[spot.Bone]].Position;
        }

        var turn = Mirrored(Angles.FromEuler(spot.Turn));
        // System.Numerics applies the left matrix first: the spot turns in place and is then
        // moved. The other way round its offset would be turned too.
        parent.CreateNode(spot.Name).LocalTransform = Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(Mirrored(offset));
    }

    private void AddClip(Clip clip)
    {
        var animation = _file.CreateAnimation(clip.Name);
        // Half a second gives 15 steps and 16 poses. A clip too short for one step still gets one,
        // so it has a key at its start and at its end.
        var steps = Math.Max(1, (int)MathF.Round(clip.Seconds / SecondsBetweenKeys));
        var times = Enumerable.Range(0, steps + 1).Select(i => clip.Seconds * i / steps).ToArray();
        var poses = times.Select(clip.PoseAt).ToArray();

        for (var bone = 0; bone < _bones.Count; bone++)
        {
            var rest = _model.Skeleton!.Offset(bone);
            var turns = Keys.Thin(times, [.. poses.Select(p => Mirrored(p.Turns[bone]))]);
            // A translation channel replaces the node's own offset instead of adding to it, so the
            // rest offset goes into every key.
            var moves = Keys.Thin(times, [.. poses.Select(p => Mirrored(rest + p.Moves[bone]))]);
            if (bone > 0) animation.CreateRotationChannel(_bones[bone], turns);
            // Two keys that both equal the rest offset mean that the bone stays in place, which
            // its node already says, so no channel is written.
            if (moves.Count > 2 || moves.Values.Any(p => p != Mirrored(rest))) animation.CreateTranslationChannel(_bones[bone], moves);
        }

        animation.Extras = new JsonObject
        {
            ["loops"] = clip.Loops,
            ["speed"] = clip.Speed,
            ["mood"] = clip.Mood,
            ["needs_hands"] = clip.NeedsHands,
            ["off_feet"] = clip.IsOffFeet,
            ["marks"] = new JsonArray([.. clip.Marks.Select(m => new JsonObject { ["second"] = m.Second, ["name"] = m.Name })]),
        };
    }

    /// <summary>The game finds bones, parts and spots by name, so each name may stand once.</summary>
    private void CheckNames()
    {
        // The root is among these nodes, so a part with the name of the model is refused too, as
        // is a near part whose name equals a far one with its suffix.
        var twice = _file.LogicalNodes.GroupBy(node => node.Name).FirstOrDefault(same => same.Count() > 1);
        if (twice != null)
            throw new ArgumentException($"Two bones, parts or spots are called '{twice.Key}'; the game finds them by name, so rename one.");
    }
}
