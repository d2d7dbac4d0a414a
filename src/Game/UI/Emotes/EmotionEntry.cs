/*
 * Stands for one emote in the wheel: a click hands its emotion to the UIEmotionCanvas, and
 * ShowChosen grows or shrinks the face. EmotionSelector sets the emotion, icon and manager right
 * after adding it, before a click can arrive.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>One face of the emote wheel.</summary>
public class EmotionEntry : Script, IPointerListener
{
    public EmotionType emotion;

    private const float ChosenScale = 1.5f;
    private const float GrowSeconds = 0.3f;

    private UIEmotionCanvas _emotionManager = null!;

    public void SetEmotion(EmotionType value) => emotion = value;
    public void SetIcon(Artwork icon) => Get<Symbol>()!.Artwork = icon;
    public void SetEmotionManager(UIEmotionCanvas manager) => _emotionManager = manager;

    /// <summary>
    /// Running tweens are completed before the scale is reset, as completing one afterwards could
    /// leave the face at its chosen size.
    /// </summary>
    protected override void OnDisable()
    {
        Tween.CompleteAll(Object);
        Transform.LocalScale = Vector3.One;
    }

    public bool Handles(PointerAct act) => act == PointerAct.Click;

    public void OnPointer(PointerEvent happened)
    {
        // The emotion must be set before the button click is reported, which carries no emotion of
        // its own.
        _emotionManager.SetCurrentEmotion(emotion);
        _emotionManager.OnEmotionSelectorButtonClick();
    }

    public void ShowChosen(bool isChosen)
    {
        Tween.CompleteAll(Object);
        Tween.Scale(Transform, new Vector3(isChosen ? ChosenScale : 1), GrowSeconds).With(Easing.QuadraticOut).Unscaled();
    }
}
