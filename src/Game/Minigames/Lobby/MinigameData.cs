/*
 * Gathers what one card needs: the templates of machine and tutorial, and three pictures. Of
 * builds it from a machine's kind, and MinigameHandler.Take reads it when the carousel fills a
 * card.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>One card of the lobby's carousel.</summary>
public class MinigameData
{
    public Template? Minigame, Turtorial;

    /// <summary>The card, the machine on it, and its title.</summary>
    public Sprite? BackGround, Picture, MinigameName;

    /// <summary>
    /// The title is drawn into a new texture in the language set at the time of the call, so a
    /// later change of language does not reach it.
    /// </summary>
    public static MinigameData Of(MachineKind kind, Template machine, Template tutorial) => new()
    {
        Minigame = machine,
        Turtorial = tutorial,
        BackGround = ItemIcons.Get($"card_{kind.Model}"),
        Picture = kind.Picture,
        MinigameName = new Sprite(new Texture(Lettering.Draw(Languages.Translate(kind.Title)))),
    };

    public Template? GetMinigame() => Minigame;

    public Template? GetTurtorial() => Turtorial;

    public Sprite? GetBackGround() => BackGround;

    public Sprite? GetMinigameName() => MinigameName;
}
