using Concentus;

namespace Quorrin.Engine;

/// <summary>The samples that one playing of a sound is at: all of a short sound, of music only the piece that is heard.</summary>
internal sealed class SampleWindow(Sound sound)
{
    private const int LongestPacket = PackedMusic.Rate * 120 / 1000;
    private const int UsualPacket = PackedMusic.Rate * 20 / 1000;

    private readonly PackedMusic? _music = sound.Music;
    private short[] _samples = sound.PlainSamples;
    private IOpusDecoder? _decoder;
    private int _packet;
    private int _end = sound.Music == null ? sound.MomentCount : 0;

    /// <summary>The moment that <see cref="Samples"/> begin with.</summary>
    public int First { get; private set; }

    public ReadOnlySpan<short> Samples => _samples;

    /// <summary>Goes on to a moment and the one behind it. Going back begins from the start, as loops do.</summary>
    public void MoveTo(int moment)
    {
        if (Has(moment)) return;

        if (_decoder == null || moment < First) Rewind();
        while (!Has(moment)) ReadPacket();
    }

    private bool Has(int moment) => moment >= First && (moment + 1 < _end || _end == sound.MomentCount);

    private void Rewind()
    {
        if (_decoder == null)
        {
            _decoder = OpusCodecFactory.CreateDecoder(PackedMusic.Rate, sound.Channels);
            _samples = new short[(LongestPacket + 1) * sound.Channels];
        }

        _decoder.ResetState();
        _packet = 0;
        First = -_music!.Skipped;
        _end = First;
    }

    private void ReadPacket()
    {
        // The last moment stays, since the next one is blended with it.
        var channels = sound.Channels;
        var kept = _end > First ? 1 : 0;
        if (kept > 0) _samples.AsSpan((_end - First - 1) * channels, channels).CopyTo(_samples);
        First = _end - kept;

        var count = Unpack(_samples.AsSpan(kept * channels));
        _end = Math.Min(_end + count, _music!.MomentCount);
    }

    /// <summary>
    /// How many moments came. A damaged packet, or one that the file lacks, is silence: nobody can be told on the sound thread.
    /// </summary>
    private int Unpack(Span<short> samples)
    {
        if (_packet < _music!.Packets.Count)
            try
            {
                return _decoder!.Decode(_music.Packets[_packet++], samples, LongestPacket);
            }
            catch (Exception)
            {
                _decoder!.ResetState();
            }

        samples.Clear();
        return UsualPacket;
    }
}
