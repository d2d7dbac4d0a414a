using Quorrin.Engine;

namespace KorvelEngine.Editor.Menus;

/// <summary>On the prompt that follows an import: it closes again at once when the import got no picture.</summary>
public class ResetIfEnabled : Script
{
    /// <summary>Closes with it.</summary>
    public SceneObject? disable;

    protected override void OnEnable()
    {
        if (!InfoHolder.GetSaveFailed()) return;

        Log.Info($"{InfoHolder.GetSaveFailed()}");
        InfoHolder.SetSaveFailed(false);
        if (disable != null) disable.SetActive(false);
        Object.SetActive(false);
    }
}
