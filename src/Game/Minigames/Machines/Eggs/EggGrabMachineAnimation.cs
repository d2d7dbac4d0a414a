/*
 * Shows what was in the egg and holds the grab open until the player closes it.
 * UIEggGrabMachineHandle sets points and effect from the server's reply, then CraneHandle sets the
 * egg's pictures when it picks one. When the egg has fallen, the crane opens the display and plays
 * the breaking from its start. Closing it readies the crane, counts the grab and unlocks the
 * screen's buttons.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>The display of the broken egg and its points. Closing it ends the grab.</summary>
public class EggGrabMachineAnimation : Script
{
    private const string EggBroke = nameof(EggBroke);

    private static readonly AnimationPlan s_plan = MakePlan();

    public UIEggGrabMachineHandle EggGrabMachineUI = null!;
    public Animator animatorController = null!;
    public Image HalfUp = null!, HalfDown = null!, Main = null!, Effect = null!;
    public Label pointText = null!;

    /// <summary>For an empty egg, and for a win.</summary>
    public List<Sprite> effectSprites = [];

    private Reveal _reveal = null!;

    public static EggGrabMachineAnimation AddTo(UIEggGrabMachineHandle screen)
    {
        // The callback reads EggGrabANM only when it runs, since Compose fills that field after
        // this method has returned.
        var reveal = Reveal.AddTo(screen.Screen, "Broken egg", new Vector2(0, -130), () => screen.EggGrabANM.UpDateGameObjectActive());
        return reveal.Object.Add<EggGrabMachineAnimation>(display =>
        {
            display._reveal = reveal;
            display.EggGrabMachineUI = screen;
            display.animatorController = reveal.Object.Add<Animator>(animator => animator.Plan = s_plan);
            display.HalfUp = reveal.FirstHalf;
            display.HalfDown = reveal.SecondHalf;
            display.Main = reveal.Whole;
            display.Effect = reveal.Rays;
            display.pointText = reveal.Amount;
            display.effectSprites = [ItemIcons.Get("prize_dust"), ItemIcons.Get("prize_rays")];
        });
    }

    /// <summary>
    /// The state's time can run past 1, so the cap holds the last pose until the display is closed.
    /// </summary>
    protected override void OnLateFrame() => _reveal.Pose(MathF.Min(1, animatorController.GetNextState(0).Time));

    public void SetSprites(Sprite? up, Sprite? down, Sprite? main)
    {
        HalfUp.Sprite = up;
        HalfDown.Sprite = down;
        Main.Sprite = main;
    }

    public void SetPointText(string text) => pointText.Text = text;

    /// <summary>
    /// An amount of 0 gives the dust and no win; 50, say, gives the rays and a win.
    /// </summary>
    public void SetEffectSprite(int amount)
    {
        Effect.Sprite = effectSprites[amount == 0 ? 0 : 1];
        _reveal.IsWin = amount != 0;
    }

    public void OnEggBroke() => animatorController.Play(EggBroke, time: 0);

    /// <summary>Opens the display when it is closed, and closes it when it is open.</summary>
    public void UpDateGameObjectActive()
    {
        Object.SetActive(!Object.IsActive);
        EggGrabMachineUI.MarkSeen();
        // Opening ends here, the rest is for closing. Three closings take the count from 1 to 4,
        // at which EggsController deals new looks and starts again at 1.
        if (Object.IsActive) return;

        CraneHandle.instance!.isPickUp = true;
        EggsController.instance!.count++;
        EggGrabMachineUI.EndGrab();
        EggGrabMachineUI.UpdateUIPlayTurnCount();
    }

    private static AnimationPlan MakePlan()
    {
        var plan = new AnimationPlan();
        // The clip has only a length, as the movement itself comes from Reveal.Pose in
        // OnLateFrame.
        plan.AddLayer("Egg").Add(EggBroke, new Clip { Seconds = Reveal.Seconds });
        return plan;
    }
}
