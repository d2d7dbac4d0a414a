/*
 * Keeps a dropdown and Languages in step. A choice sets Languages.Selected by its index, and
 * Languages.Changed refills the list in the order of Languages.All, silently, so that showing the
 * language does not count as choosing it.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Lets the player choose the language.</summary>
public class LocalizationDropdown : Script
{
    public DropDown dropdown = null!;

    public static DropDown AddTo(Widget parent, bool isOnGlass = false)
    {
        var list = parent.AddWidget<DropDown>("Language");
        list.IsGlass = isOnGlass;
        list.Object.Add<LocalizationDropdown>(chooser => chooser.dropdown = list);
        return list;
    }

    public static void LocaleSelected(int index) => Languages.Selected = Languages.All[index];

    protected override void OnCreate()
    {
        dropdown.Changed.Add(this, LocaleSelected);
        Languages.Changed.Add(this, ShowLanguages);
        // When the languages are ready before this script is, there is no need to wait for
        // Changed.
        if (Languages.IsReady) ShowLanguages();
    }

    private void ShowLanguages()
    {
        dropdown.WithOptions([.. Languages.All.Select(language => language.name)]);
        dropdown.SetSilently(Languages.All.ToList().IndexOf(Languages.Selected));
    }
}
