namespace Quorrin.ItemMaker;

/// <summary>The button of one stored texture in the painter's list.</summary>
public class SelectReplaceTex : PainterTool
{
    public int index;
    public ListTexReplaceHandle listTexReplaceHandle = null!;

    public void SetIndexReplay()
    {
        liveryCreator.modelManager.indexReplay = index;
        liveryCreator.ConfirmWindow.SetActive(true);
    }

    public void OnCannotReplaceTexture() => listTexReplaceHandle.timeDisplay = 1;
}
