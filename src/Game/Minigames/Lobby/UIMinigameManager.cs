using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The lobby's carousel: five cards on five anchors, which step to the left and right.</summary>
public partial class UIMinigameManager : Script, IKeyListener
{
    private const int Middle = 2;
    private const int Last = 4;

    /// <summary>The cards as they were made.</summary>
    public MinigameHandler[] MinigameSelectButton = [];

    /// <summary>The cards from left to right: now, and as they stood when the last step began.</summary>
    public MinigameHandler[] MinigameButtonTransforms = [], ButtonTransformCurrent = [];

    /// <summary>A title over the carousel; empty at first, since each card has its own.</summary>
    public Label MinigameName = null!;

    /// <summary>The x of the anchors, from the middle.</summary>
    public float[] MovePoint = [-1080, -690, 0, 690, 1080];
    public Button SwitchLeft = null!, SwitchRight = null!, TurtorialButton = null!, BackButton = null!, PlayButton = null!;

    /// <summary>Of the card in the middle.</summary>
    public Template? TurtorialPrefab;

    /// <summary>Shares of the way that is left, for each physics step. A step of the carousel ends when its speed is above 1.</summary>
    public float speedSwitch, speedImprovetion = 0.04f, speedScale = 0.25f;
    public float currentSpeed;
    public Vector2 defaultSize = new(600, 750), scaleSize = new(350, 500);

    /// <summary>Which way the cards move.</summary>
    public bool isSwitchLeft, isSwitchRight;

    public bool isSwitching => isSwitchLeft || isSwitchRight;

    public bool isFinishSwitch => !isSwitching;

    private MinigameHandler Wrapping => MinigameButtonTransforms[isSwitchLeft ? 0 : Last];

    protected override void OnCreate()
    {
        EventBus.Listen<OnOpenMinigameEvent>(this, _ => ShowMenu(false));
        EventBus.Listen<OnCloseMinigameEvent>(this, _ => ShowMenu(true));
    }

    protected override void OnFirstFrame() => Init();

    protected override void OnPhysicsStep() => UpdatePosAndSizeSelectButton();

    public MinigameHandler[] GetMinigameSelectButton() => MinigameSelectButton;

    public void Init()
    {
        MinigameButtonTransforms = [.. MinigameSelectButton];
        MinigameManager.Instance.AddMinigameToButtonWhenStart(MinigameSelectButton);
        UpadteButtonActive();
        Highlight(SwitchType.Default);
        Focus.Set(PlayButton);
    }

    /// <summary>Brings the left neighbour to the middle.</summary>
    public void OnSwitchMinigameLeft() => BeginStep(SwitchType.ToLeft);

    public void OnSwitchMinigameRight() => BeginStep(SwitchType.ToRight);

    public void OnOpenMinigame() => MinigameButtonTransforms[Middle].OnClickButton();

    public void OnOpenTurtorial()
    {
        if (TurtorialPrefab != null) OnOpenTurtorialEvent.Trigger(TurtorialPrefab.Make());
    }

    public void OnBackButtonClick() => SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);

    public void UpdateMinigameName(string text) => MinigameName.Text = text;

    public void UpdateMinigameTurtorial(Template? template) => TurtorialPrefab = template;

    public bool OnKey(Key key)
    {
        if (key is Key.Escape or Key.Backspace) OnBackButtonClick();
        else if (key == Key.LeftArrow) SwitchLeft.Click();
        else if (key == Key.RightArrow) SwitchRight.Click();
        else if (key == Key.Return) PlayButton.Click();
        else return TryWalk(key);

        return true;
    }

    public void SetButtonTransformCurrent()
    {
        ButtonTransformCurrent = [.. MinigameButtonTransforms];
        currentSpeed = speedSwitch;
    }

    public void UpdatePosAndSizeSelectButton()
    {
        if (!isSwitching) return;

        currentSpeed += speedImprovetion;
        for (var position = 0; position <= Last; position++)
        {
            var card = MinigameButtonTransforms[position].OwnerButton;
            var goal = (position + (isSwitchLeft ? Last : 1)) % MovePoint.Length;
            var share = MinigameButtonTransforms[position] == Wrapping ? 1 : Math.Clamp(currentSpeed, 0, 1);
            Place(card, float.Lerp(card.AnchoredPosition.X, MovePoint[goal], share));
            card.Size = Vector2.Lerp(card.Size, goal == Middle ? defaultSize : scaleSize, Math.Clamp(speedScale, 0, 1));
        }

        if (currentSpeed > 1) UpdateIsSwitching();
    }

    public void UpdateIsSwitching()
    {
        var wrapped = Wrapping;
        RearrangeMinigameButtonTransform();
        MinigameManager.Instance.UpdateMinigameForButton(isSwitchLeft, wrapped);
        isSwitchLeft = false;
        isSwitchRight = false;
        UpadteButtonActive();

        // A click on an arrow has taken it, and Return would only turn on.
        if (Focus.Current == SwitchLeft || Focus.Current == SwitchRight) Focus.Set(PlayButton);
    }

    public void RearrangeMinigameButtonTransform()
    {
        var cards = ButtonTransformCurrent;
        MinigameButtonTransforms = isSwitchLeft ? [.. cards[1..], cards[0]] : [cards[Last], .. cards[..Last]];
    }

    public void UpadteButtonActive()
    {
        for (var position = 0; position <= Last; position++)
            MinigameButtonTransforms[position].UpdateButtonState(position == Middle);

        UpdateMinigameTurtorial(MinigameButtonTransforms[Middle].GetMinigameTurtorial());
        SwitchLeft.IsInteractable = MinigameButtonTransforms[Middle - 1].GetMinigame() != null;
        SwitchRight.IsInteractable = MinigameButtonTransforms[Middle + 1].GetMinigame() != null;
        PlayButton.Enabled = true;
    }

    public void UpdateColorForMinigameButton(SwitchType type)
    {
        for (var position = 0; position <= Last; position++)
        {
            if (position == NextMiddle(type)) MinigameButtonTransforms[position].SetColorToDefault();
            else MinigameButtonTransforms[position].SetColorToGray();
        }
    }

    public void UpdateMinigameNameSize(SwitchType type)
    {
        for (var position = 0; position <= Last; position++)
        {
            if (position == NextMiddle(type)) MinigameButtonTransforms[position].SetMinigameNameSizeToDefault();
            else MinigameButtonTransforms[position].SetMinigameNameSizeToSmall();
        }
    }

    private void BeginStep(SwitchType type)
    {
        if (isSwitching || MinigameButtonTransforms[NextMiddle(type)].GetMinigame() == null) return;

        PlayButton.Enabled = false;
        MinigameButtonTransforms[Middle].UpdateButtonState(false);
        isSwitchRight = type == SwitchType.ToLeft;
        isSwitchLeft = !isSwitchRight;
        SetButtonTransformCurrent();
        Highlight(type);
        GameSounds.Play("open");

        // It would else show its old machine at the other end until the step is over.
        Wrapping.Take(null);
    }

    // Left and right turn the carousel, so the way to the button beside "Play" is down.
    private bool TryWalk(Key key)
    {
        var next = key == Key.DownArrow && PlayButton.HasFocus ? TurtorialButton
            : key == Key.UpArrow && TurtorialButton.HasFocus ? PlayButton
            : null;
        if (next != null) Focus.Show(next);
        return next != null;
    }

    private void Highlight(SwitchType type)
    {
        UpdateColorForMinigameButton(type);
        UpdateMinigameNameSize(type);
    }

    private static int NextMiddle(SwitchType type) =>
        type switch { SwitchType.ToLeft => Middle - 1, SwitchType.ToRight => Middle + 1, _ => Middle };

    private static void Place(Widget card, float x) => card.AnchoredPosition = new Vector2(x, 0);
}

/// <summary>Which neighbour comes to the middle of the carousel.</summary>
public enum SwitchType { ToLeft = 0, ToRight = 1, Default = 2 }
