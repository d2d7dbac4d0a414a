/*
 * Steps through a list of objects in a circle, with ShowOnly switching one on and the others off.
 */
using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>Shows one of several surroundings at a time.</summary>
public class SwitchBackground : Script
{
    public List<SceneObject> background = [];
    public int iterator;

    protected override void OnCreate() => ShowOnly(background, 0);

    public void SwitchBg()
    {
        // Of three, 2 is followed by 3 % 3 = 0. The list must not be empty, or the remainder
        // divides by zero.
        iterator = (iterator + 1) % background.Count;
        ShowOnly(background, iterator);
    }

    public static void ShowOnly(List<SceneObject> objects, int shown)
    {
        for (var i = 0; i < objects.Count; i++) objects[i].SetActive(i == shown);
    }
}
