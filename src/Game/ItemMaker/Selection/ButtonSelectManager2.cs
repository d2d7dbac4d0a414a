namespace Quorrin.ItemMaker;

/// <summary>The row of model buttons.</summary>
public class ButtonSelectManager2 : ModelButtonRow
{
    public readonly List<SelectModel> selectModelButtons = [];

    protected override List<SelectModel> Buttons => selectModelButtons;
}
