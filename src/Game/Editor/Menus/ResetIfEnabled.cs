using Quorrin.Engine;

namespace KorvelEngine.Editor.Menus;

/// <summary>On the prompt that follows an import: it closes again at once when the import got no picture.</summary>
public class ResetIfEnabled : Script
{
    protected override void OnEnable()
    {
        if (!InfoHolder.savefailed) return;

        InfoHolder.savefailed = false;
        Object.SetActive(false);
    }
}
