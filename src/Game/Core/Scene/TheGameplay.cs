using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The switches of a scene: which rules hold, and what kind of scene it is.</summary>
public class TheGameplay : Script
{
    public bool constructionDurabilityEnabled;
    public bool itemDurabilityEnabled;

    /// <summary>Damage and healing count.</summary>
    public bool destructibleHpEnabled;

    public bool dropItemActionEnabled;

    /// <summary>Only where items may be dropped.</summary>
    public bool animalProduceEnabled;

    public bool craftItemActionEnabled;

    /// <summary>Hunger, thirst and the like change over time.</summary>
    public bool playerAttributesEnabled;

    public bool isMenuScene;
    public bool isMapEditorScene;
    public bool isMetaverseScene;
    public bool isBattleRoyaleScene;

    /// <summary>This process moves the NPCs of the shared world instead of a player.</summary>
    public bool isNPCServer;

    private static readonly TheGameplay s_allOff = new();
    private static TheGameplay? s_instance;

    /// <summary>Those of the present scene; in a scene without any, all of them are off.</summary>
    public static TheGameplay Get()
    {
        if (s_instance == null) s_instance = Find.First<TheGameplay>();
        return s_instance == null ? s_allOff : s_instance;
    }

    protected override void OnCreate()
    {
        s_instance = this;
        if (!dropItemActionEnabled) animalProduceEnabled = false;
    }
}
