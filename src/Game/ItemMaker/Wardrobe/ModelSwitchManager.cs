/*
 * Lights the button at indexButtonCurrent on the first frame; DisableHighLightCurrent darkens the
 * one at that index, so it must run before the index changes.
 */
using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>Knows which of the wardrobe's kind buttons is lit.</summary>
public class ModelSwitchManager : Script
{
    public readonly List<Choice> highLightModelSwitchButton = [];

    public int indexButtonCurrent { get; set; }

    protected override void OnFirstFrame() => highLightModelSwitchButton[indexButtonCurrent].IsLit = true;

    public void DisableHighLightCurrent() => highLightModelSwitchButton[indexButtonCurrent].IsLit = false;
}
