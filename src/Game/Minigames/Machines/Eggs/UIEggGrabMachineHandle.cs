using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Asks the master server what is in the egg and sends the crane for it. Which egg it fetches changes only the looks.</summary>
public partial class UIEggGrabMachineHandle : MachineScreen
{
    public CraneHandle crane = null!;

    /// <summary>How far the whole crane drifts sideways in each frame.</summary>
    public float distance;
    public Label score = null!, Turn = null!;
    public EggGrabMachineAnimation EggGrabANM = null!;
    public UIEggGrabBuyTurns buyTurnPopup = null!;
    public Button buyTurnButton = null!;

    /// <summary>From the button until the broken egg is closed.</summary>
    public bool isGrab;
    public ClientMiniGameEggGrabMachineResponsePrize? responsePrize;

    protected override MachineKind Kind => MachineKind.Eggs;

    protected override void OnLateFrame() => crane.Transform.LocalPosition += Vector3.UnitX * distance;

    public override void Show()
    {
        base.Show();
        UpdateUIPlayTurnCount();
    }

    public void UpdateUIPlayTurnCount() => Read(SingletonMasterClient.EggGrabGetUserData(), data =>
    {
        Turn.Text = $"{data.availablePlayTurnCount}";
        score.Text = $"{data.wonPoint}";
    });

    public void Grab()
    {
        if (buyTurnPopup.Object.IsActive || isGrab) return;

        SetGrabbing(true);
        StartRoutine(Play);
    }

    public void EndGrab() => SetGrabbing(false);

    private async Task Play()
    {
        // The reply has just an amount, since there is nothing but points in the eggs.
        var request = SingletonMasterClient.PlayEggGrabMachine(new());
        var prize = await Draw(request, reply => new()
        {
            prizeType = reply.amount > 0 ? MachinePrize.Point : MachinePrize.Nothing,
            amount = reply.amount,
        });
        (responsePrize, _) = await request;
        if (responsePrize == null)
        {
            Log.Info("error");
            EndGrab();
            ShowPrize(prize, null);
            return;
        }

        EggGrabANM.SetPointText($"{prize.amount}");
        EggGrabANM.SetEffectSprite(prize.amount);
        if (!crane.isPickUp) return;

        crane.UpdateIsGrabEgg();
        crane.isPickUp = false;
        PlaySound("arcade_motor");
    }

    private void SetGrabbing(bool grabbing)
    {
        isGrab = grabbing;
        buyTurnButton.Object.SetActive(!grabbing);
        _grabButton.IsInteractable = !grabbing;
        _bulbs.IsRunning = grabbing;
    }
}
