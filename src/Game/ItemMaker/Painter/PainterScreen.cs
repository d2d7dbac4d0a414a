/*
 * Builds the painter's interface once, in the constructor, and wires each widget to the painter or
 * to a tool that acts on it. The tools sit on the widgets' scene objects and reach the painter
 * through liveryCreator; in return the painter gets references to the pickers, colour slots,
 * eyedropper and panels that it uses while running. The order of the building steps matters,
 * because later ones read what earlier ones have stored in the painter and in _panels. Open then
 * sets the state in which painting begins.
 */
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The screen of "Item Maker": brush and body at the left, tools below, files at the top right.</summary>
public sealed class PainterScreen
{
    /// <summary>
    /// Slots in each of the two colour grids. The eight presets fill slots 0 to 7, and 8 to 11
    /// start without a colour.
    /// </summary>
    private const int SlotCount = 12;

    /// <summary>
    /// Red, green and blue in hexadecimal, one colour per slot from the left of the array. The
    /// first is also the brush's colour on opening, so this array must not be empty; entries beyond
    /// SlotCount would be ignored.
    /// </summary>
    private static readonly string[] s_brushColors = ["F0544C", "F78B45", "FFC63D", "6CBF5A", "45A8EE", "9C7BF0", "FFFFFF", "27304F"];
    private static readonly string[] s_bodyColors = ["F07F66", "F3A3AE", "F9CE6B", "A6CF6E", "8FD3E8", "9FA1DB", "FBEFD5", "4B4A57"];

    private readonly Widget _edges = StudioScreen.Add();
    private readonly LiveryCreator _painter;
    private readonly CanvasAnimations _panels;
    private readonly ImportImageManager _imports;

    private PainterScreen(LiveryCreator painter, ModelManager models, Perspective view, SwitchBackground backdrops, SwitchVehicle restart)
    {
        _painter = painter;
        // These two come first, since the pickers, tabs and menus below hand out their methods as
        // click handlers.
        _imports = AddTool<ImportImageManager>(_edges);
        _panels = AddTool<CanvasAnimations>(_edges);
        _panels.canvasManager = _edges.Object.Add<CanvasManager>(canvas => canvas.modelManager = models);

        _edges.AddTitle("Item maker", _panels.OnPauseButtonClick, hearsEscape: false);
        // Has to precede AddTabs and AddTools: the body tab puts its sliders into the body picker,
        // and the flip tools call that picker.
        AddPickers();
        AddTabs();
        AddTools(view, backdrops, restart);
        if (App.IsMobile) AddTouchKeys();
        else AddKeyHelp();
        AddFiles();
        _edges.AddNeed("Painting needs a mouse. B leads back.");
        AddQuestions();
        // Open reads the eyedropper and the brush's colour slots, which AddTools and AddTabs have
        // put into the painter by now.
        Opening.Add(Open);
    }

    /// <summary>
    /// The caller gets nothing back. The handlers registered by the constructor, such as Open, hold
    /// on to the new object.
    /// </summary>
    public static void Add(
        LiveryCreator painter, ModelManager models, Perspective view, SwitchBackground backdrops, SwitchVehicle restart) =>
        _ = new PainterScreen(painter, models, view, backdrops, restart);

    // The brush begins white, and on the blank model nobody would see a white mark.
    private void Open()
    {
        // Slot 0 has a colour because AddSlots fills it from s_brushColors; for an empty slot,
        // reading Value would throw.
        _painter.sampleColor.Take(_painter.decalColorReUse.ListImage[0].Img.Color!.Value);
        _panels.DecalPaintPickerShowUp();
        _panels.BodyPaintShowUp();
    }

    /// <summary>
    /// Adds a tool to the widget's scene object and gives it the painter within Add's own callback,
    /// so no caller has to remember that.
    /// </summary>
    private T AddTool<T>(Widget on) where T : PainterTool, new() => on.Object.Add<T>(tool => tool.liveryCreator = _painter);

    private void AddPickers()
    {
        _panels.dpp = PickerPanel.Add(_edges, "Mix for the brush", CanvasAnimations.DecalPickerWay, _panels.DecalPaintPickerShowUp);
        _panels.bp = PickerPanel.Add(_edges, "Mix for the body", CanvasAnimations.BodyPickerWay, _panels.BodyPaintShowUp);
        // Each picker tool lives on the object of its own panel, so the panels must be there
        // first.
        _painter.decalPaintPicker = AddTool<DecalPaintPicker>(_panels.dpp);
        _painter.bodyPaintPicker = AddTool<BodyPaintPicker>(_panels.bp);
    }

    private void AddTabs()
    {
        var panel = _edges.AddSidePanel().At(32, 112);
        panel.AddRow(12, tabs =>
        {
            _panels.decalPaintButtonHighLight = AddTab(tabs, "Brush", Icons.Brush, _panels.ShowDecalPaint);
            _panels.bodyPaintButtonHighLight = AddTab(tabs, "Body", Icons.Bucket, _panels.ShowBodyPaint);
        });
        // _panels gets the object of each tab's content, next to the matching tab button above,
        // and so can switch both together.
        _panels.decalPainter = panel.AddColumn(12, AddBrushTab).After(6).Object;
        _panels.bodyPainter = panel.AddColumn(10, AddBodyTab).After(6).Object;
    }

    private static Choice AddTab(Widget tabs, string text, Icon icon, Action clicked)
    {
        // AddFiles makes its import button with this as well, and then overrides the height and
        // the growing.
        var tab = tabs.AddChoice(text, clicked).Tall(Button.SmallHeight).Growing();
        tab.Text = text;
        tab.Icon = icon;
        return tab;
    }

    private void AddBrushTab(Column tab)
    {
        tab.AddRow(0, row =>
        {
            row.AddLabel("Shapes", TextStyle.Label).Growing();
            row.AddButton("", _panels.DecalPaintShowUp, ButtonKind.Plain, Icons.Eye).Sized(48, 32).Named("Show shapes");
        });

        var shapes = tab.AddGrid(5, 52, 10, 14);
        var decals = Decals.Load();
        foreach (var decal in decals) AddDecal(shapes, decal);
        // The brush starts with the first shape, so Decals.Load has to give at least one.
        _painter.Decal = decals[0];
        _panels.decalScrollView = shapes.Object;

        tab.AddRow(10, row =>
        {
            row.AddLabel("My pictures", TextStyle.SmallStrong).Growing();
            // The slots are handed to the importer as a group, in their order from left to right.
            _imports.imageImportArray = [AddImportSlot(row), AddImportSlot(row), AddImportSlot(row)];
        }).After(6);

        tab.AddLabel("Colours", TextStyle.Label).After(4);
        _painter.decalColorReUse = AddSlots<DecalColorReUse>(tab, ButtonType.Decal, s_brushColors);
    }

    private void AddDecal(Grid shapes, Sprite decal)
    {
        var choice = shapes.AddChoice($"Decal {decal.Name}");
        choice.Corner = 16;
        choice.Sprite = decal;
        choice.Picture.Tint = Palette.Ink;

        var button = AddTool<SelectDecal>(choice);
        button.Img = decal;
        choice.Clicked.Add(button.SendDecal);
    }

    private ImageImport AddImportSlot(Row row)
    {
        var choice = row.AddChoice("Own decal").Sized(52, 52);
        choice.Corner = 16;
        choice.Icon = Icons.Plus;

        var slot = AddTool<ImageImport>(choice);
        // IsEmpty is read at the click, not while building: the same slot first asks for a picture
        // and, once filled, selects it as the brush. The import isn't told which slot was clicked.
        choice.Clicked.Add(() =>
        {
            if (slot.IsEmpty) _imports.ImportTextureForDecal();
            else slot.SetImageImportToDecal();
        });
        return slot;
    }

    private void AddBodyTab(Column tab)
    {
        var picker = _painter.bodyPaintPicker;
        tab.AddLabel("Colours", TextStyle.Label);
        _painter.colorReUseManager = AddSlots<ColorReUseManager>(tab, ButtonType.Body, s_bodyColors);

        tab.AddRow(0, row =>
        {
            row.AddLabel("Cover the marks too", TextStyle.SmallStrong).Growing();
            // Overwrite gets no value from the toggle; it is just called at each change.
            row.AddWidget<Toggle>("Overwrite").Changed.Add(picker, _ => picker.Overwrite());
        }).After(14);
        // The picker keeps the slider itself, because the change handlers are called without the
        // new value.
        picker.metallic = AddSlider(tab, "Metallic", picker.MetallicChange);
        picker.smoothness = AddSlider(tab, "Smoothness", picker.SmoothnessChange);
    }

    private static Slider AddSlider(Column tab, string name, Action changed)
    {
        tab.AddLabel(name, TextStyle.Label).After(8);
        var slider = tab.AddWidget<Slider>($"{name} slider").After(-8);
        slider.Changed.Add(_ => changed());
        return slider;
    }

    /// <summary>
    /// Builds one grid of colour slots with its tool, for the brush or for the body. ListImage is
    /// filled in the order of Index, so ListImage[i] is the slot with Index i; Open relies on this
    /// for slot 0.
    /// </summary>
    private T AddSlots<T>(Column tab, ButtonType type, string[] presets) where T : ColorSlots, new()
    {
        var grid = tab.AddGrid(6, 42.5f, 9, 13);
        var row = AddTool<T>(grid);
        for (var i = 0; i < SlotCount; i++)
        {
            var choice = grid.AddChoice($"{type} colour {i}");
            choice.Corner = 14;
            choice.Icon = Icons.Plus;

            var slot = AddTool<SelectColorReUse>(choice);
            slot.buttonType = type;
            slot.Index = i;
            slot.Img = choice;
            // Comes after type, index and widget are set, so that a preset is remembered by a
            // complete slot. With eight presets, i = 7 gets the last one and i = 8 is skipped.
            if (i < presets.Length) slot.Remember(Color.Parse(presets[i]));
            // The two grids differ only here: a body slot sends its colour by SendReUseColor, a
            // brush slot by SendReUseColorDecal.
            choice.Clicked.Add(type == ButtonType.Body ? slot.SendReUseColor : slot.SendReUseColorDecal);
            row.ListImage.Add(slot);
        }

        return row;
    }

    private void AddTools(Perspective view, SwitchBackground backdrops, SwitchVehicle restart)
    {
        var bar = _edges.AddToolBar().At(Spot.Bottom, 0, 32);
        AddEyedropper(bar);
        _painter.mirrorHighLight = bar.AddTool("Mirror", Icons.Mirror, _painter.OnMirrorFeature);
        AddSwitch(bar, "Flip", Icons.FlipAcross, _painter.bodyPaintPicker.HFlip);
        AddSwitch(bar, "Flip up", Icons.FlipUp, _painter.bodyPaintPicker.VFlip);
        // The key Z itself is read in the painter's ReadKeys, which calls the same Undo when it is
        // released.
        bar.AddTool("Undo", Icons.Undo, _painter.Undo, key: "Z");

        var flat = bar.AddTool("Flat view", Icons.Cube, view.OrthoCubeToggle, key: "O");
        // The light follows the view's own event instead of the click, so it is also right when
        // the view is switched in another way.
        view.Switched.Add(flat, isFlat => flat.IsLit = isFlat);
        bar.AddTool("Backdrop", Icons.Image, backdrops.SwitchBg);
        // The restart is handed to the dialog as its action, so the click alone doesn't discard
        // the painting.
        bar.AddTool("Start over", Icons.Trash, () =>
            Dialog.Ask(bar, "Start over?", "The model is blank again.", "Start over", restart.SwitchV, sign: Icons.Trash, isDanger: true));
    }

    private void AddEyedropper(Row bar)
    {
        var eyedropper = AddTool<SampleColor>(bar);
        // The painter asks this tool in every late frame whether a colour is being picked, so it
        // can't be left out.
        _painter.sampleColor = eyedropper;
        var swatch = bar.AddTool("Use colour", null);
        eyedropper.saveColor1 = swatch;
        var use = AddTool<SelectSampleColor>(swatch);
        use.canvasAnimations = _panels;
        swatch.Clicked.Add(use.SelectSample);
        eyedropper.sampleColorHighLight = bar.AddTool("Pick colour", Icons.Dropper, eyedropper.OnSampleColor);
    }

    private static void AddSwitch(Row bar, string caption, Icon icon, Action flip)
    {
        var tool = bar.AddTool(caption, icon, flip);
        // The button keeps its light by itself, apart from the flip in the picker. Both change
        // with the same click, and a flip made elsewhere would not show here.
        tool.Clicked.Add(() => tool.IsLit = !tool.IsLit);
    }

    /// <summary>
    /// Offers the mouse button and keys that a touch screen lacks. Shift and Ctrl are the ones
    /// BeginDrag looks at, so a changed key there has to be changed here too.
    /// </summary>
    private void AddTouchKeys() => TouchKeys.AddTo(_edges)
        .AddMode("Turn the model", Icons.TurnRight, Key.Mouse1)
        .AddMode("Brush size", Icons.Expand, Key.LeftShift)
        .AddMode("Turn the brush", Icons.Brush, Key.LeftControl)
        .AddCaption("Stretch the brush")
        .AddKeys((Icons.ChevronLeft, Key.A), (Icons.ChevronRight, Key.D), (Icons.ChevronDown, Key.S), (Icons.ChevronUp, Key.W))
        .Wide(378)
        .At(Spot.BottomRight, 32, 32);

    /// <summary>
    /// Only text: nothing here makes a key work, so it must be kept in step with the code that
    /// reads the keys.
    /// </summary>
    private void AddKeyHelp() => _edges.AddKeyHelp(
        ("Paint", ["Drag"]),
        ("Turn the model", ["Right drag"]),
        ("Front, side, top", ["1", "2", "3"]),
        ("Brush size", ["Shift", "Drag"]),
        ("Turn the brush", ["Ctrl", "Drag"]),
        ("Stretch the brush", ["W", "A", "S", "D"]),
        ("Pause", ["Esc"])).At(Spot.BottomRight, 32, 32).ForKeys();

    private void AddFiles()
    {
        var import = _edges.Object.Add<CanvasAnimation2>();
        _panels.importMenu = import;
        _edges.AddTopButtons(row =>
        {
            import.dropDownButton = AddTab(row, "Import picture", Icons.Image, import.OnDropDownButtonClick).Tall(60).Growing(0);
            import.dropDownButton.Corner = 20;
            row.AddButton("Replace", ShowStoredTextures, icon: Icons.Reload);
            row.AddButton("Save", _painter.SaveLivery, ButtonKind.Primary, Icons.Save);
        });
        AddStoredTextures();

        var menu = import.dropDownButton.AddMenu().Wide(330).At(0, 76);
        menu.IsTarget = true;
        menu.AddMenuRow(Languages.Translate("As a brush"), Icons.Brush, _imports.ImportTextureForDecal);
        menu.AddMenuRow(Languages.Translate("As the whole texture"), Icons.Image, _imports.ImportTextureEdit);
        // Adds the drop-down button's own handler to the rows, so choosing one works the menu as a
        // click on the button does. The loop finds just the rows that exist by now; a new row
        // belongs above it.
        foreach (var row in menu.Object.GetAllBelow<MenuRow>()) row.Clicked.Add(import.OnDropDownButtonClick);
        import.menu = menu.Object;
    }

    private void AddStoredTextures()
    {
        var panel = _edges.AddSidePanel().At(Spot.TopRight, 32, 112);
        panel.AddLabel("Saved textures", TextStyle.Heading3);

        var list = panel.Object.Add<ListTexReplaceHandle>();
        list.liveryCreator = _painter;
        list.content = panel.AddThumbnailList(height: 204);
        list.CannotReplacePopup = _edges.AddNotice("The original texture can't be replaced");
        _painter.listTexReplay = panel.Object;
        // Starts hidden. ShowStoredTextures switches it, and the painter hides it when a drag
        // begins or a texture has been stored.
        panel.Object.SetActive(false);
    }

    private void ShowStoredTextures()
    {
        _painter.listTexReplay.SetActive(!_painter.listTexReplay.IsActive);
        // The model is looked up at the click, so the list is filled from the sprites it has at
        // that time.
        _painter.AddSpriteToButton(_painter.Model);
    }

    private void AddQuestions()
    {
        _painter.ConfirmWindow = _edges.AddQuestion(
            "Replace this texture?", "The new painting takes its place in your wardrobe. It can't be brought back.",
            Icons.Reload, answers =>
            {
                answers.AddButton("Replace it", _painter.SaveTexReplay, ButtonKind.Danger);
                answers.AddButton("Cancel", _painter.DontSaveTexReplay);
            });
        _panels.pausePanel = _edges.AddQuestion("Stop painting?", "", Icons.Leave, answers =>
        {
            // Kept as a text of its own, so that _panels can handle the warning apart from the
            // question.
            _panels.unsavedWarning = answers.AddQuestionText("What you have not saved is lost.");
            answers.AddButton("Keep painting", _panels.OnNoButtonClick, ButtonKind.Primary);
            answers.AddButton("Choose another model", _panels.OnYesButtonClick2);
            answers.AddButton("To the menu", _panels.OnYesButtonClick);
        });
    }
}
