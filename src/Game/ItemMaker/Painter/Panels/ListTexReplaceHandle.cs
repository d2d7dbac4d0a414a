/*
 * Keeps a row of buttons for stored textures, adding them as thumbnails arrive. A click on the
 * first sets off the notice that it can't be replaced; a click on another marks that texture and
 * opens the confirm window.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>The painter's list of the textures that are stored for its model.</summary>
public class ListTexReplaceHandle : TimedNotice
{
    public LiveryCreator liveryCreator = null!;
    public Widget content = null!;
    public SceneObject CannotReplacePopup = null!;

    public readonly List<Choice> ButtonReplay = [];

    protected override SceneObject Notice => CannotReplacePopup;

    protected override void OnDisable()
    {
        timeDisplay = 0;
        if (CannotReplacePopup != null) CannotReplacePopup.SetActive(false);
    }

    /// <summary>
    /// Fills gaps up to the index: with two buttons, index 4 first adds 2, 3 and 4. An index
    /// already there only gets a new thumbnail.
    /// </summary>
    public void AddTexture(Sprite sprite, int index)
    {
        while (ButtonReplay.Count <= index) AddButton();
        ButtonReplay[index].ShowThumbnail(sprite.Texture);
    }

    private void AddButton()
    {
        var choice = content.AddChoice($"Texture {ButtonReplay.Count}");
        var button = choice.Object.Add<SelectReplaceTex>();
        // Taken before the list grows, so the first button gets 0.
        button.index = ButtonReplay.Count;
        button.liveryCreator = liveryCreator;
        button.listTexReplaceHandle = this;
        choice.Clicked.Add(button.index == 0 ? button.OnCannotReplaceTexture : button.SetIndexReplay);
        ButtonReplay.Add(choice);
    }
}
