namespace Quorrin.Engine.Storage;

/// <summary>
/// Knows where each object of a stored graph begins, so that they can be built in the order in which they are needed. Nothing is built
/// here.
/// </summary>
internal sealed class GraphFile
{
    private const int MostSides = 32;

    // About what an object takes in a saved game: the table of places need not grow.
    private const int UsualBytes = 20;
    private const int MostRoom = 1 << 16;

    public readonly GraphBytes Bytes;

    private readonly Dictionary<int, int> _places;
    private readonly Dictionary<int, GraphLayout> _layouts = [];
    private readonly int _maxDepth;
    private int _depth;

    public GraphFile(byte[] bytes, int maxDepth)
    {
        Bytes = new GraphBytes(bytes);
        _places = new(Math.Min(bytes.Length / UsualBytes, MostRoom));
        _maxDepth = maxDepth;
        if (Bytes.ReadByte() != (byte)RecordCode.Header) throw new InvalidDataException("It does not begin as a stored graph.");

        Root = Bytes.Read<int>();
        Bytes.Read<int>();
        var version = (Bytes.Read<int>(), Bytes.Read<int>());
        if (version != (1, 0)) throw new InvalidDataException($"It has version {version}.");

        for (var code = ReadCode(); code != RecordCode.End; code = ReadCode()) SkipRecord(code);
    }

    /// <summary>The number of the object that refers to all others.</summary>
    public int Root { get; }

    public int PlaceOf(int id) =>
        _places.TryGetValue(id, out var place) ? place : throw new InvalidDataException($"Object {id} is missing.");

    /// <summary>The next record's code. Names of libraries may stand before any record and mean nothing to us.</summary>
    public RecordCode ReadCode()
    {
        while (true)
        {
            var code = (RecordCode)Bytes.ReadByte();
            if (code != RecordCode.Library) return code;

            Bytes.Read<int>();
            Bytes.SkipText();
        }
    }

    /// <summary>Moves on to the first member. The first record of a class lists its members, later ones name that record.</summary>
    public GraphLayout OpenClass(RecordCode code, out int id)
    {
        var place = Bytes.Position - 1;
        id = Bytes.Read<int>();
        Note(id, place);
        if (code == RecordCode.SameClass) return _layouts[Bytes.Read<int>()];

        if (!_layouts.TryGetValue(id, out var layout))
        {
            layout = ReadLayout(code);
            _layouts.Add(id, layout);
        }

        Bytes.Position = layout.FirstMember;
        return layout;
    }

    /// <summary>Moves on to the first entry.</summary>
    public GraphArray OpenArray(RecordCode code, out int id)
    {
        var place = Bytes.Position - 1;
        id = Bytes.Read<int>();
        Note(id, place);
        if (code == RecordCode.Array) return OpenGeneralArray();

        int[] sides = [ReadCount()];
        return code switch
        {
            RecordCode.PrimitiveArray => new(sides, MemberKind.Primitive, (PrimitiveCode)Bytes.ReadByte()),
            RecordCode.TextArray => new(sides, MemberKind.Text),
            _ => new(sides, MemberKind.Object),
        };
    }

    /// <summary>How many empty entries of an array stand here. Several in a row may share one record.</summary>
    public int TakeNulls()
    {
        var place = Bytes.Position;
        switch ((RecordCode)Bytes.ReadByte())
        {
            case RecordCode.Null: return 1;
            case RecordCode.FewNulls: return Bytes.ReadByte();
            case RecordCode.ManyNulls: return ReadCount();
            default:
                Bytes.Position = place;
                return 0;
        }
    }

    public void SkipMember(MemberKind kind, PrimitiveCode code)
    {
        if (kind != MemberKind.Primitive) SkipRecord(ReadCode());
        else if (GraphBytes.SizeOf(code) is > 0 and var size) Bytes.Take(size);
        else Bytes.ReadPlain(code);
    }

    private void SkipRecord(RecordCode code)
    {
        if (++_depth > _maxDepth) throw new InvalidDataException($"The graph is nested deeper than {_maxDepth} levels.");
        switch (code)
        {
            case RecordCode.SameClass or RecordCode.SystemClass or RecordCode.Class:
                var layout = OpenClass(code, out _);
                for (var i = 0; i < layout.Names.Length; i++) SkipMember(layout.Kinds[i], layout.Codes[i]);
                break;
            case RecordCode.Array or RecordCode.PrimitiveArray or RecordCode.ObjectArray or RecordCode.TextArray:
                SkipEntries(OpenArray(code, out _));
                break;
            case RecordCode.Text:
                var place = Bytes.Position - 1;
                Note(Bytes.Read<int>(), place);
                Bytes.SkipText();
                break;
            case RecordCode.Plain: Bytes.ReadPlain((PrimitiveCode)Bytes.ReadByte()); break;
            case RecordCode.Reference: Bytes.Read<int>(); break;
            case RecordCode.Null: break;
            default: throw new InvalidDataException($"A record has the unknown code {code}.");
        }

        _depth--;
    }

    private void SkipEntries(GraphArray array)
    {
        if (array.Kind == MemberKind.Primitive && GraphBytes.SizeOf(array.Code) is > 0 and var size)
        {
            Bytes.Take((long)array.Length * size);
            return;
        }

        for (var left = array.Length; left > 0;)
        {
            var nulls = array.Kind == MemberKind.Primitive ? 0 : TakeNulls();
            if (nulls > left) throw new InvalidDataException("An array has more entries than it says.");

            left -= nulls;
            if (nulls > 0) continue;

            SkipMember(array.Kind, array.Code);
            left--;
        }
    }

    private void Note(int id, int place)
    {
        if (!_places.TryAdd(id, place) && _places[id] != place) throw new InvalidDataException($"There are two objects {id}.");
    }

    private GraphLayout ReadLayout(RecordCode code)
    {
        var name = Bytes.ReadText();
        var count = ReadCount();
        if (count > Bytes.Left) throw new EndOfStreamException($"The members of {name} are missing.");

        var names = new string[count];
        for (var i = 0; i < names.Length; i++) names[i] = Bytes.ReadText();

        var kinds = new MemberKind[names.Length];
        for (var i = 0; i < names.Length; i++) kinds[i] = (MemberKind)Bytes.ReadByte();
        var codes = Array.ConvertAll(kinds, ReadKindDetails);
        if (code == RecordCode.Class) Bytes.Read<int>();
        return new GraphLayout(name, names, kinds, codes, Bytes.Position);
    }

    // The classes that it names are of no use: what may stand in a member is told by the field that it fills.
    private PrimitiveCode ReadKindDetails(MemberKind kind)
    {
        switch (kind)
        {
            case MemberKind.Primitive: return (PrimitiveCode)Bytes.ReadByte();
            case MemberKind.PrimitiveArray: Bytes.ReadByte(); break;
            case MemberKind.SystemClass: Bytes.SkipText(); break;
            case MemberKind.Class:
                Bytes.SkipText();
                Bytes.Read<int>();
                break;
        }

        return PrimitiveCode.None;
    }

    private GraphArray OpenGeneralArray()
    {
        const byte lastWithoutLowerBounds = 2;
        if (Bytes.ReadByte() > lastWithoutLowerBounds) throw new InvalidDataException("An array does not begin at 0.");

        var rank = Bytes.Read<int>();
        if (rank is < 1 or > MostSides) throw new InvalidDataException($"An array has {rank} sides.");

        var sides = new int[rank];
        for (var i = 0; i < rank; i++) sides[i] = ReadCount();
        var kind = (MemberKind)Bytes.ReadByte();
        return new(sides, kind, ReadKindDetails(kind));
    }

    private int ReadCount() => Bytes.Read<int>() is >= 0 and var count ? count : throw new InvalidDataException("A length is below 0.");
}

/// <summary>One class as the file lists it, and what the reader has found out about it.</summary>
internal sealed record GraphLayout(string ClassName, string[] Names, MemberKind[] Kinds, PrimitiveCode[] Codes, int FirstMember)
{
    /// <summary>Which member of the class each one here fills, if any. Null until somebody has looked.</summary>
    public StoredMember?[]? Targets { get; set; }

    /// <summary>None when the class is not listed, or until somebody has looked.</summary>
    public StoredType? Type { get; set; }
}

/// <summary>The head of a stored array.</summary>
internal readonly record struct GraphArray(int[] Sides, MemberKind Kind, PrimitiveCode Code = PrimitiveCode.None)
{
    public int Length { get; } = LengthOf(Sides);

    private static int LengthOf(int[] sides)
    {
        var length = 1;
        foreach (var side in sides) length = checked(length * side);
        return length;
    }
}
