using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Brings the definitions into a menu or into the shared world, with the interface and the sound that belong to every scene.
/// </summary>
public class TheData : Script
{
    public GameData data = GameContent.Get().Game;
    public AssetData assets = new();

    /// <summary>What a scene passes to the tables' <c>Load</c> when it wants a folder of the content in place of these lists.</summary>
    public string load_folder = "";

    public List<CraftData> craftDatas = [.. GameContent.Get().Crafts];
    public List<ItemData> itemDatas = GameContent.Get().Items;
    public List<ConstructionData> constructionDatas = GameContent.Get().Constructions;
    public List<PlantData> plantDatas = GameContent.Get().Plants;
    public List<CharacterData> characterDatas = GameContent.Get().Characters;
    public List<SpawnData> spawnDatas = GameContent.Get().Spawns;

    private static TheData? s_instance;

    public static TheData? Get()
    {
        if (s_instance == null) s_instance = Find.First<TheData>();
        return s_instance;
    }

    protected override void OnCreate()
    {
        var gameplay = TheGameplay.Get();
        if (!gameplay.isMenuScene && !gameplay.isMetaverseScene) return;

        s_instance = this;
        CraftData.Set(craftDatas);
        ItemData.Set(itemDatas);
        ConstructionData.Set(constructionDatas);
        PlantData.Set(plantDatas);
        CharacterData.Set(characterDatas);
        SpawnData.Set(spawnDatas);

        MakeUnlessThere<TheUI>(TheGame.IsMobile() ? assets.ui_canvas_mobile : assets.ui_canvas);
        MakeUnlessThere<TheAudio>(assets.audio_manager);
        MakeActionSelector();
    }

    private void MakeActionSelector()
    {
        if (assets.action_selector == null || Find.First<ActionSelector>(inactiveToo: true) != null) return;
        if (TheUI.Get().IsAlive(out var ui)) assets.action_selector.MakeUnder(ui.MenuLayer.Object);
    }

    private static void MakeUnlessThere<T>(Template? template) where T : Component
    {
        if (template != null && Find.First<T>(inactiveToo: true) == null) template.Make();
    }
}
