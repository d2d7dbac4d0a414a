using Combat.Addons;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>Puts together all that lies over a battle, from the bottom to the top.</summary>
public static class BattleScreens
{
    public const float Margin = 32;

    /// <summary>Panels are shown from the start, so that they get the event of every fighter.</summary>
    public static SceneObject Add()
    {
        // Labels move in every frame; on a canvas of their own they leave the others at rest.
        var overheads = AddCanvas("Over the fighters", order: -1);
        UIPanelPickableBarPool.AddTo(overheads);
        overheads.Object.Add<LabelLayout>();
        Add<UIPanelCharacterHPTracker>(overheads);
        Add<UIPanelCharacterUsernameTracker>(overheads);
        Add<UIPanelFloatingTexts>(overheads);

        var canvas = AddCanvas("Battle screens", order: 0);
        AddPanels(canvas);
        AddWindows(canvas);
        LoadingCover.AddTo(canvas).Object.Add<BattleCover>();

        var root = canvas.Object;
        root.Add<ScreenFrame>();
        root.Add<UIFrameScreenSettings>(settings =>
        {
            settings.autoRegisterScreensOnAwake = true;
            settings.deactivateScreenOnRegistered = false;
            settings.screensToRegister = [.. ScreensOf(overheads), .. ScreensOf(canvas)];
        });
        root.Add<Translation>();
        root.Add<CustomGUIManager>();
        root.Add<FighterPortrait>();
        root.Add<BattleRoyaleAnalytics>();
        root.Add<Analytics.BattleRoyaleAdsManager>();
        return root;
    }

    private static Canvas AddCanvas(string name, int order) => new SceneObject(name) { Layer = Layers.UI }.Add<Canvas>(canvas =>
    {
        canvas.Order = order;
        canvas.Accent = Accent.Battle;
    });

    private static void AddPanels(Canvas canvas)
    {
        Add<UIPanelDanger>(canvas);
        Add<UIPanelControlMode>(canvas);
        Add<UIPanelControlModeDesktop>(canvas);
        Add<UIPanelPlayerStats>(canvas);
        Add<UIPanelDeathNotification>(canvas);
        Add<UIPanelSkillSelection>(canvas);
        Add<UIPanelPause>(canvas);
    }

    private static void AddWindows(Canvas canvas)
    {
        Add<UIPopupWindowPause>(canvas);
        Add<UIPopupWindowSpawnMap>(canvas);
        Add<UIPopupWindowLoading>(canvas);
        Add<UIPopupWindowVictory>(canvas);
        Add<UIPopupWindowDeath>(canvas);
    }

    private static void Add<T>(Canvas canvas) where T : ScreenController, IBattleScreen, new()
    {
        var sheet = canvas.AddWidget<Widget>(typeof(T).Name).Fill();
        var screen = sheet.Object.Add<T>(added => added.Compose(sheet));
        if (screen.IsWindow) sheet.Object.SetActive(false);
    }

    private static IEnumerable<SceneObject> ScreensOf(Canvas canvas) =>
        canvas.Object.GetAllBelow<ScreenController>(inactiveToo: true).Select(screen => screen.Object);
}

/// <summary>A screen of the battle. Its id is the name of its class unless it provides another.</summary>
internal interface IBattleScreen
{
    /// <summary>Fills a widget that covers the canvas, before any hook runs.</summary>
    void Compose(Widget sheet);
}
