namespace Quorrin.Engine;

/// <summary>Objects with the same parent, or the roots of a scene, in sibling order.</summary>
internal sealed class SiblingList
{
    /// <summary>For objects without children; nobody is ever added to it.</summary>
    public static readonly SiblingList None = new();

    public readonly List<SceneObject> Members = [];
    private int _pendingDestroy;
    private bool _hasDead;

    public int LivingCount => Members.Count - _pendingDestroy;

    public void Add(SceneObject member)
    {
        Members.Add(member);
        member.MemberOf = this;
        if (member.IsPendingDestroy) _pendingDestroy++;
    }

    public void Remove(SceneObject member)
    {
        // Who leaves has mostly come last.
        var index = Members.LastIndexOf(member);
        if (index < 0) return;

        Members.RemoveAt(index);
        if (member.IsPendingDestroy) _pendingDestroy--;
        member.MemberOf = null;
    }

    public void NotePendingDestroy() => _pendingDestroy++;

    /// <summary>Many destroyed siblings are dropped in one sweep instead of one by one.</summary>
    public bool NoteDead()
    {
        var first = !_hasDead;
        _hasDead = true;
        return first;
    }

    public void DropDead()
    {
        _hasDead = false;
        Members.RemoveAll(static member => member.IsDestroyed);
        _pendingDestroy = 0;
        foreach (var member in Members)
            if (member.IsPendingDestroy) _pendingDestroy++;
    }

    /// <summary>The n-th of those that are not about to be destroyed.</summary>
    public SceneObject Living(int index)
    {
        if (_pendingDestroy == 0) return Members[index];
        foreach (var member in Members)
            if (!member.IsPendingDestroy && index-- == 0) return member;
        throw new ArgumentOutOfRangeException(nameof(index));
    }

    public int LivingIndexOf(SceneObject member)
    {
        var index = 0;
        foreach (var other in Members)
        {
            if (ReferenceEquals(other, member)) return index;
            if (!other.IsPendingDestroy) index++;
        }

        return -1;
    }

    /// <summary>The index counts like <see cref="Living"/>; a large one means the end.</summary>
    public void Move(SceneObject member, int toIndex)
    {
        Members.Remove(member);
        var place = 0;
        for (; place < Members.Count && toIndex > 0; place++)
            if (!Members[place].IsPendingDestroy) toIndex--;

        Members.Insert(place, member);
    }
}
