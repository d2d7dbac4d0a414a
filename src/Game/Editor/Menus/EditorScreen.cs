/*
 * Lays out the editor's screen from three tables: the tools outside, the tools in rooms, and the
 * keys. Add makes the canvas and the two tool menus, has AddCatalogues add a catalogue for each
 * tool that has choices, and then adds files, minimap, title and messages. Much of it is order:
 * later parts are handed the earlier ones so that they can hide or extend them when the mode
 * changes.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>The editor's screen: catalogue on the left, tools below, files, map and keys on the right.</summary>
public static class EditorScreen
{
    private const int Edge = 32, Below = 128;
    private const string DishNote = "It needs a free place on a table.";

    /// <summary>
    /// Keep this above the two tool lists. Static fields are set in the order of the text, so
    /// further down it would still be null when the lists copy it.
    /// </summary>
    private static readonly string s_placeNote = ForInput(
        "Click to place. Q and E turn it, Del removes it.", "Tap to place. The round arrows turn it, Remove takes it away.");

    /// <summary>
    /// The last value of "Props" is the index of the first prop that is placeable: 2 if the first
    /// two are not, and -1 if none is.
    /// </summary>
    private static readonly MainButton[] s_outside =
    [
        new("Water", State.Water, Icons.Waves, ForInput(
            "Drag to dig. Click a corner to round it. The right button fills in.",
            "Drag to dig. Tap a corner to round it. Remove fills in.")),
        new("Cliffs", State.Cliff, Icons.Cliff, ForInput(
            "Drag to raise the ground. The right button lowers it.", "Drag to raise the ground. Remove lowers it.")),
        new("Paths", State.Path, Icons.Path, ForInput(
            "Drag to lay a path. The right button takes it up.", "Drag to lay a path. Remove takes it up.")),
        new("Houses", State.Building, Icons.House, s_placeNote),
        new("Slopes", State.BridgeIncline, Icons.Bridge, "Stairs stand at the foot of a cliff. A bridge needs land under both ends."),
        new("Fences", State.Fence, Icons.Fence, ForInput(
            "Drag to build. Q and E turn the ends, Del removes.", "Drag to build. The round arrows turn the ends, Remove takes it down.")),
        new("Ruler", State.Ruler, Icons.Ruler, ForInput(
            "Click two cells to measure. A third click puts it away.", "Tap two cells to measure. A third tap puts it away.")),
        new("Nature", State.NaturalFeature, Icons.Tree, ForInput(
            "Click or drag to plant. Del removes.", "Tap or drag to plant. Remove takes it away."), TreePlacer.FirstSubState),
        new("Vehicles", State.Vehicle, Icons.Car, s_placeNote),
        new("Props", State.Prop, Icons.Crate, s_placeNote, Array.FindIndex(Catalogues.Get().Prop, prop => prop.placeable)),
        new("Patches", State.Decal, Icons.Sprout, s_placeNote),
        new("Tables", State.Table, EditorIcons.Table, s_placeNote),
        new("Dishes", State.DesktopItem, EditorIcons.Cup, DishNote),
        new("Inside", State.Interior, Icons.Sofa, "Choose one of your houses to furnish it. Rooms are seen in the editor only."),
    ];

    /// <summary>
    /// Interior, Table and DesktopItem stand in the outside list as well. AddCatalogues makes one
    /// catalogue for each state and takes the entry from this list.
    /// </summary>
    private static readonly MainButton[] s_inside =
    [
        new("Walls", State.Wall, EditorIcons.Wall, ForInput(
            "Drag along a row of cells. Q and E choose their side.", "Drag along a row of cells. The round arrows choose their side.")),
        new("Floors", State.Flooring, Icons.Grid, ForInput(
            "Drag to lay a floor. The right button takes it up.", "Drag to lay a floor. Remove takes it up.")),
        new("Wall art", State.WallDecoration, Icons.Image, "Hang it on a plain wall."),
        new("Furniture", State.Interior, Icons.Bulb, s_placeNote),
        new("Seats", State.Chair, Icons.Sofa, s_placeNote),
        new("Beds", State.Bed, EditorIcons.Bed, s_placeNote),
        new("Cabinets", State.Wardrobe, Icons.Hanger, s_placeNote),
        new("Rugs", State.FloorDecoration, EditorIcons.Rug, s_placeNote),
        new("Tables", State.Table, EditorIcons.Table, s_placeNote),
        new("Dishes", State.DesktopItem, EditorIcons.Cup, DishNote),
    ];

    // Of no use in rooms.
    private const string Grid = "Grid", PlainGrass = "Plain grass", Minimap = "Minimap";

    /// <summary>
    /// AddKeys makes one row of each entry, with the key caps first and the deed as label. Add
    /// later finds the rows for the grid, the grass and the minimap by that label text, which is
    /// why those three are constants.
    /// </summary>
    private static readonly (string Deed, string[] Keys)[] s_keys =
    [
        ("Build or paint", ["Click"]),
        ("Move", ["W", "A", "S", "D"]),
        ("Zoom", ["Wheel", "-", "="]),
        ("Turn", ["Q", "E"]),
        ("Tilt view", ["R", "F"]),
        (Grid, ["G"]),
        (PlainGrass, ["T"]),
        (Minimap, ["M"]),
        ("Take back", ["Right click"]),
        ("Remove", ["Del"]),
        ("Stop walking", ["Esc"]),
        ("Hide all this", ["H"]),
    ];

    /// <summary>
    /// Needs an editor whose OutsideRig, Hub and Grid are set, so MapEditor.Add calls it after both
    /// halves are built.
    /// </summary>
    public static void Add(MapEditor editor)
    {
        var canvas = new SceneObject("Editor screen") { Layer = Layers.UI }.Add<Canvas>();
        canvas.Accent = Accent.Build;
        // CanvasHider hides child 0 of the canvas to clear the screen. The edges hold nearly
        // everything, so they have to be added before anything else on the canvas.
        var edges = canvas.AddEdges();
        editor.OutsideRig.gom = HorizonHaze.AddTo(edges);

        // Everything that is only of use while building.
        var tools = edges.AddWidget<Widget>("Tools").Fill();
        // Both menus and all catalogues write their notes into this one box.
        var textBox = TextBox.AddTo(edges);
        var outside = UIMainMenu.AddTo(tools, s_outside, EditorHub.OutsideKeys, textBox);
        var inside = UIMainMenu.AddTo(tools, s_inside, EditorHub.InsideKeys, textBox);
        // The editor starts outside. UIInteriorEdit gets both menus below.
        inside.Object.SetActive(false);
        AddCatalogues(tools, editor, textBox);
        var keys = App.IsMobile ? AddTouchKeys(tools) : AddKeys(tools.AddWidget<Widget>("Key help").Fill().ForKeys());

        var files = FileMenu.AddTo(edges, editor.Hub);
        var minimap = HideMinimap.AddTo(edges, editor).At(Spot.TopRight, Edge, Below);
        var gear = AddTitle(edges, files);
        // Picks the whole row around each label, not just the label. On the next line these rows
        // join the file buttons and the minimap in the list of things that are of no use in rooms.
        var onlyOutside = keys.Object.GetAllBelow<Label>().Where(label => label.Text is Grid or PlainGrass or Minimap)
            .Select(label => label.Object.Parent!);
        UIInteriorEdit.AddTo(files.Buttons, editor, outside, inside, [files.OnlyOutside, minimap.Parent!.Object, .. onlyOutside]);
        UIModeChanger.AddTo(edges, files.Buttons, editor, [tools.Object]);
        // Save and the count of cells are added last, so that they follow what is already in the
        // row of file buttons, which the two calls above were given too.
        files.AddSave();
        PlayerMessages.AddTo(edges);
        tools.AddNeed("The map editor needs a mouse and a keyboard. B leads back.");
        gear.Clicked.Add(SettingsPanel.AddOver(canvas).OnSettingsButtonClick);

        var hider = canvas.Object.Add<CanvasHider>();
        hider.controls = keys.Object;
        canvas.Object.Add<Translation>();
    }

    /// <summary>
    /// App.IsMobile is read when the lists are first built, so the notes in them stay as they are
    /// for the rest of the run.
    /// </summary>
    private static string ForInput(string forMouse, string forFingers) => App.IsMobile ? forFingers : forMouse;

    /// <summary>Gives the button for the settings.</summary>
    private static Button AddTitle(Widget screen, FileMenu files)
    {
        // The arrow uses FileMenu.GoBack, so it asks about unsaved changes like the Escape key
        // does. The gear gets its action only in Add, once the settings panel exists.
        var row = screen.AddRow(12).At(Edge, 28);
        row.AddButton("", files.GoBack, icon: Icons.ArrowLeft).Named("Back");
        var plate = row.AddRow().Tall(60);
        plate.Look = Look.Glass;
        plate.Corner = 20;
        plate.Padding = new Sides(24, 0);
        plate.AddLabel("Map editor", TextStyle.Heading3);
        return row.AddButton("", icon: Icons.Gear).Named("Settings");
    }

    private static void AddCatalogues(Widget screen, MapEditor editor, TextBox textBox)
    {
        // It sits on the hub's object because FileMenu looks for it there when Escape should close
        // an open catalogue.
        var switcher = editor.Hub.Object.Add<UIMoveController>();
        // DistinctBy keeps the first entry of each state, so the inside list goes first: the
        // catalogue of State.Interior then belongs to "Furniture" and not to "Inside". A tool
        // without choices gets no catalogue.
        foreach (var tool in s_inside.Concat(s_outside).DistinctBy(tool => tool.state))
            if (editor.Grid.catalogues.ChoicesOf(tool.state).Length > 0)
                switcher.submenus.Add(new(tool.state, UISubMenu.AddTo(screen, tool, textBox, Edge, Below)));
    }

    /// <summary>
    /// Stands in for the keyboard with buttons for the same keys. "Remove" is a mode for
    /// Key.Mouse1, the button that InfoHolder.IsTakingBack reads, so dragging with it on takes
    /// things back.
    /// </summary>
    private static Column AddTouchKeys(Widget screen) => TouchKeys.AddTo(screen)
        .AddKeys((Icons.TurnLeft, Key.Q), (Icons.ChevronUp, Key.W), (Icons.TurnRight, Key.E))
        .AddKeys((Icons.ChevronLeft, Key.A), (Icons.ChevronDown, Key.S), (Icons.ChevronRight, Key.D))
        .AddKeys((Icons.Minus, Key.Minus), (Icons.Grid, Key.G), (Icons.Plus, Key.Equals))
        .AddKeys((Icons.Map, Key.R), (Icons.Eye, Key.F))
        .AddMode("Remove", Icons.Trash, Key.Mouse1)
        .At(Spot.TopRight, Edge, 404);

    /// <summary>
    /// Takes the same place as the touch keys, as only one of the two is ever made.
    /// </summary>
    private static Column AddKeys(Widget screen)
    {
        var panel = screen.AddColumn(10).Wide(288).At(Spot.TopRight, Edge, 404).Named("Keys");
        panel.Look = Look.Glass;
        panel.Corner = 24;
        panel.Padding = 18;
        foreach (var (deed, keys) in s_keys)
        {
            var row = panel.AddRow(6).Tall(28);
            foreach (var key in keys) row.AddKeyCap(key);
            // The label takes the width that the caps leave, so the deeds line up on the right
            // however many keys a row has.
            row.AddLabel(deed, TextStyle.SmallStrong).Growing().TextAlign = TextAlign.Right;
        }
        return panel;
    }
}
