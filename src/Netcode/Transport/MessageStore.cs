using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>
/// Keeps the bytes of sent messages one behind the other on pages. A page goes back when none of its messages is
/// needed any more, so keeping a message costs a copy and no memory of its own.
/// </summary>
internal sealed class MessageStore(ObjectPool<MessageStore.Page> pages)
{
    private Page? _page;

    public StoredBytes Add(ReadOnlySpan<byte> bytes)
    {
        if (_page == null || _page.Bytes.Length - _page.Used < bytes.Length)
        {
            if (_page is { Users: 0 }) pages.Return(_page);
            _page = bytes.Length > Page.Length ? new Page(bytes.Length) : pages.Rent() ?? new Page(Page.Length);
            _page.Used = 0;
        }

        var stored = new StoredBytes(_page, _page.Used, bytes.Length);
        bytes.CopyTo(stored.Span);
        _page.Used += bytes.Length;
        _page.Users++;
        return stored;
    }

    public void Remove(in StoredBytes bytes)
    {
        var page = bytes.Page;
        if (--page.Users > 0) return;

        if (page == _page) _page = null;
        if (page.Bytes.Length == Page.Length) pages.Return(page);
    }

    internal sealed class Page(int length)
    {
        public const int Length = 16384;

        public readonly byte[] Bytes = new byte[length];
        public int Used;
        public int Users;
    }
}

/// <summary>Where a message is kept.</summary>
internal readonly record struct StoredBytes(MessageStore.Page Page, int Start, int Length)
{
    public Span<byte> Span => Page.Bytes.AsSpan(Start, Length);
}
