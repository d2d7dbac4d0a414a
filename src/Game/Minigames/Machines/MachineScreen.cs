using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// What the screens of all machines share: the window with the machine at its left, the account, the way back and the popups.
/// </summary>
public abstract class MachineScreen : Script
{
    protected const float SideLeft = 800;
    protected const float SideWidth = 476;

    public Button buttonBack = null!;
    public UIPopupInfo uiPopupInfo = null!;

    /// <summary>Behind the question mark.</summary>
    public Template? tutorial;

    private static readonly MinigamePrizeHandler s_prizes = MinigamePrizeHandler.QuickBuildPrizeHandlerChain();

    private SceneObject? _openTutorial;
    private bool _hasShownError;

    /// <summary>What the last play has won, until the player has seen it.</summary>
    private ClientMinigameSlotMachineResponsePrize? _unseen;

    public Modal Screen { get; private set; } = null!;

    protected Panel Window { get; private set; } = null!;

    /// <summary>The left part of the window, 780 x 860.</summary>
    protected Widget Machine { get; private set; } = null!;

    /// <summary>The points in the corner of the screen, as a bare number.</summary>
    protected Label Balance { get; private set; } = null!;

    protected abstract MachineKind Kind { get; }

    /// <summary>Composes a hidden screen under its machine.</summary>
    public static T AddTo<T>(SceneObject machine, Template? tutorial) where T : MachineScreen, new()
    {
        var screen = Modal.AddTo<Modal>(Modal.AddCanvas(machine, "Machine screen", order: 20), "Screen");
        return screen.Object.Add<T>(added =>
        {
            added.Screen = screen;
            added.tutorial = tutorial;
            added.AddFrame();
            added.Compose();
            added.uiPopupInfo.Object.MoveToLast();
        });
    }

    protected override void OnCreate() => EventBus.Listen<OnCLoseTurtorialEvent>(this, _ => CloseTutorial());

    protected override void OnEnable() => ShowHud(false);

    protected override void OnDisable() => ShowHud(true);

    protected override void OnDestroy() => CloseTutorial();

    public virtual void Show()
    {
        _hasShownError = false;
        uiPopupInfo.Hide();
        Screen.Show();
        GameSounds.Play("open");
    }

    /// <summary>A play that has begun goes on unseen, and a toast tells what it brings.</summary>
    public virtual void Hide()
    {
        Screen.Hide();
        GameSounds.Play("close");
        OnCloseMinigameEvent.Trigger();
        TellUnseen();
    }

    /// <summary>Reads a counter in the background. Of all reads that fail while the screen is open, the first one says so.</summary>
    public void Read<T>(Task<ResultWrapper<T>> request, Action<T> show) where T : class => StartRoutine(async () =>
    {
        var (reply, error) = await request;
        if (reply != null) show(reply);
        if (error == null || _hasShownError) return;

        _hasShownError = true;
        Toasts.ShowBad(MasterServerError.Explain(error));
    });

    /// <summary>The machine has shown what the player won.</summary>
    public void MarkSeen() => _unseen = null;

    /// <summary>A closed machine is silent.</summary>
    public void PlaySound(string name)
    {
        if (Screen.IsShown) GameSounds.Play(name);
    }

    /// <summary>
    /// Waits for the reply to a play and hands its prize over, once, also when this screen is closed or gone by then. An error takes the
    /// place of the prize when the request has failed.
    /// </summary>
    protected async Task<ClientMinigameSlotMachineResponsePrize> Draw<T>(
        Task<ResultWrapper<T>> request, Func<T, ClientMinigameSlotMachineResponsePrize> read) where T : class
    {
        _ = Routine.Start(async () =>
        {
            if ((await request).Result is { } won) HandOver(read(won));
        });

        var (reply, error) = await request;
        if (reply == null) return MinigamePrizeHandler.ErrorOf(error);

        var prize = read(reply);
        if (prize.prizeType == MachinePrize.Item) await PrizeItems.Fetch();
        return prize;
    }

    protected void ShowPrize(ClientMinigameSlotMachineResponsePrize prize, Sprite? picture)
    {
        MarkSeen();
        uiPopupInfo.ShowPrize(s_prizes, prize, picture);
    }

    /// <summary>Puts the machine and its controls into the window.</summary>
    protected abstract void Compose();

    /// <summary>The card with the turns that are left. Gives their label.</summary>
    protected Label AddTurnCard(out Row card)
    {
        card = Window.AddRow(16).Sized(SideWidth, 104).At(SideLeft, 112);
        card.Look = Look.Card;
        card.Corner = 24;
        card.Padding = new Sides(16, 0, 18, 0);
        card.AddPicture("arcade_ticket", 76, 58);

        var texts = card.AddColumn().Growing();
        texts.AddNote("Turns left");
        return texts.AddLabel("–", TextStyle.Heading2).Named("Turns");
    }

    protected static Button AddGetMore(Row card) => card.AddButton("Get more", kind: ButtonKind.Chosen).Tall(Button.SmallHeight);

    protected void AddPrizes(string title)
    {
        Window.AddLabel(title, TextStyle.Label.WithWeight(Weight.Bold)).At(SideLeft, 244);
        PrizeList.AddTo(Window, Kind.Table).At(SideLeft, 290);
    }

    protected Button AddPlayButton(string text)
    {
        var button = Window.AddButton(text, kind: ButtonKind.Primary).Named("Play button").Sized(SideWidth, 112).At(SideLeft, 666);
        Screen.FirstFocus = button;
        return button;
    }

    protected Label AddHint(string text)
    {
        var hint = Window.AddNote(text).Wide(SideWidth).At(SideLeft, 802);
        hint.TextAlign = TextAlign.Center;
        return hint;
    }

    /// <summary>Covers all but the way back.</summary>
    protected SceneObject AddClickBlocker()
    {
        var blocker = Window.AddWidget<Widget>("Click blocker").Fill(new Sides(0, 100, 0, 0));
        blocker.IsTarget = true;
        blocker.Object.SetActive(false);
        return blocker.Object;
    }

    private void HandOver(ClientMinigameSlotMachineResponsePrize prize)
    {
        s_prizes.HandleGainingPrize(prize);
        _unseen = prize;
        if (Screen != null && Screen.IsShown) return;

        WonPointUpdateEvent.Trigger();
        TellUnseen();
    }

    private void TellUnseen()
    {
        if (_unseen is not { } prize) return;

        MarkSeen();
        _ = Routine.Start(() => Tell(prize));
    }

    // The player may leave this scene while an item's name is fetched.
    private async Task Tell(ClientMinigameSlotMachineResponsePrize prize)
    {
        var isItem = prize.prizeType == MachinePrize.Item;
        if (isItem) await PrizeItems.Fetch();

        var won = isItem ? PrizeItems.NameOf(prize.prizeReferenceId) : PrizeList.Describe(prize.prizeType, prize.amount);
        Toasts.Show($"{Languages.Translate(Kind.Title)}: {won}", ItemIcons.Get(Kind.Model));
    }

    // On the island the account would else lie on the player's own plate.
    private static void ShowHud(bool shown)
    {
        if (TheUI.Get().IsAlive(out var ui)) ui.gameplay_ui.Alpha = shown ? 1 : 0;
    }

    private void AddFrame()
    {
        Screen.Look = new Look(Color.Parse("#241848").WithAlpha(0.66f), default, 0);
        Screen.Cancelled = Hide;

        var bar = AccountBar.AddTo(Screen, Hide);
        bar.Username.Text = Singleton.Get<SingletonMasterClient>().Username ?? "";
        buttonBack = bar.Back;
        Balance = bar.Points;

        // The frame is a sibling of the content, which it would else lay out in a column.
        Window = Screen.AddStage().AddWidget<Panel>("Window").Sized(1320, 860).Around(960, 560);
        Window.Look = Look.Window;
        Window.Corner = 32;
        var frame = Window.AddWindow("", Icons.Star, 1320, 860).At(0, 0);
        frame.TakesKeys = false;
        frame.IsTarget = false;
        Window.AddLabel(Kind.Title, TextStyle.Heading2).Sized(350, 48).At(SideLeft, 36);
        Window.AddButton("", OpenTutorial, icon: Icons.Help).Named("Help").Sized(48, 48).At(1168, 36);
        Window.AddButton("", Hide, icon: Icons.Close).Named("Close").Sized(48, 48).At(1228, 36);
        Screen.Content = Window;

        Machine = Window.AddWidget<Widget>("Machine").Sized(780, 860).At(0, 0);
        uiPopupInfo = UIPopupInfo.AddTo(Screen);
    }

    private void OpenTutorial()
    {
        if (tutorial != null && _openTutorial == null) _openTutorial = tutorial.Make();
    }

    private void CloseTutorial()
    {
        if (_openTutorial != null) _openTutorial.Destroy();
    }
}
