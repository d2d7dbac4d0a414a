using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Makes the label on its object as high as its characters need.</summary>
public class TextHandler : Script
{
    /// <summary>0 gives one line.</summary>
    public int CharacterNumberOnALine;

    /// <summary>Of one line.</summary>
    public int height;

    protected override void OnFirstFrame()
    {
        var label = Get<Label>()!;
        label.Height = height * (CharacterNumberOnALine == 0 ? 1 : label.Text.Length / CharacterNumberOnALine + 1);
    }
}
