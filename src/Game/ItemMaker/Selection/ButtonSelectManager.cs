using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>The row of kind buttons.</summary>
public class ButtonSelectManager : Script
{
    public readonly List<ModelTypeSelection> imageButtons = [];

    public void DisableImageButtons() => imageButtons.ForEach(button => button.highLight.IsLit = false);
}
