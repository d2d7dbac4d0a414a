using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>Shows how the player feels.</summary>
public class PlayerCharacterEmotions : Script
{
    private Animator? _animator;

    protected override void OnCreate() => _animator = GetBelow<Animator>();

    /// <summary>Towards the camera, or the player would miss the face.</summary>
    public void PlayEmotion(EmotionType emotion)
    {
        if (_animator == null || emotion == EmotionType.None) return;

        if (TheCamera.Get().IsAlive(out var camera) && Get<PlayerCharacter>().IsAlive(out var player)) player.FaceTorward(camera.Position);
        _animator.SetTrigger(emotion.ToString());
    }
}

/// <summary>Each is the name of a trigger of the animation too.</summary>
public enum EmotionType { None = -1, Angry = 0, Clap = 1, Cry = 2, Happy = 3, Sad = 4, Shocked = 5, Surprise = 6, Like = 7 }
