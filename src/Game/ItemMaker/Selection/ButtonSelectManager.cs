/*
 * Keeps the row's choices in imageButtons, so that their lights can be put out together. Kind
 * buttons are put there from outside, model buttons by AddElementForButtonSelects.
 */
namespace Quorrin.ItemMaker;

/// <summary>The row of kind buttons. It can be filled with model buttons instead.</summary>
public class ButtonSelectManager : ModelButtonRow
{
    public readonly List<Choice> imageButtons = [];
    public readonly List<SelectModel> buttonSelects = [];

    protected override List<SelectModel> Buttons => buttonSelects;

    public void DisableImageButtons() => imageButtons.ForEach(button => button.IsLit = false);

    public override void CreateButtonSelects(int count)
    {
        // The base call refills imageButtons through the override below, so the old buttons must
        // go first.
        foreach (var button in imageButtons) button.Object.Destroy();
        imageButtons.Clear();
        base.CreateButtonSelects(count);
    }

    public override void AddElementForButtonSelects()
    {
        base.AddElementForButtonSelects();
        imageButtons.Add(buttonSelects[^1].highLight);
    }
}
