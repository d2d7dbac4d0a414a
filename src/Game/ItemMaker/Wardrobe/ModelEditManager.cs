/*
 * Keeps what the avatar wears: for each kind the position of a model and the object made from it.
 * OnCreate sorts the material manager's models by kind, so these must be there by then;
 * OnFirstFrame puts on the stored outfit. From then on a button or a step to the left or right
 * ends in CreateModelSelectedFromButton, which swaps the object and brings the list, the textures,
 * the hair and the skin up to date. The open kind itself is kept by name in ListTextureManager,
 * not here.
 */
using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>Dresses the wardrobe's avatar in one model of each kind. It has nothing to do with the player's inventory.</summary>
[HookOrder(-1)]
public class ModelEditManager : Script
{
    /// <summary>
    /// The arrays by kind have this length, and CoverSkin goes through them with the values of
    /// ModelType, so it must grow together with that enum.
    /// </summary>
    public const int KindCount = 9;

    public Mannequin mannequin = null!;

    /// <summary>Where the model of each kind hangs on the avatar.</summary>
    public Transform Head = null!, Body = null!, Pants = null!, Shoes = null!, Set = null!;

    public Transform Glasses = null!, Vehicle = null!, Backpack = null!, Pet = null!;

    /// <summary>The avatar's own clothes, which make way for the models.</summary>
    public SceneObject defaultShirt = null!, defaultPants = null!, defaultShoes = null!;

    public SceneObject Hair = null!, petSlot = null!, vehicleSlot = null!;
    public ListTextureManager listTextureManager = null!;
    public ModelCanvasManager modelCanvasManager = null!;
    public MaterialManager materialManager = null!;
    public string folderName = "modelcreate";

    public readonly List<ModelHandle> modelsHead = [], modelsBody = [], modelsPants = [], modelsShoes = [], modelsSet = [];
    public readonly List<ModelHandle> modelsGlasses = [], modelsVehicle = [], modelsBackpack = [], modelsPet = [];

    // By kind: what is worn, and its position among the models of its kind.
    public readonly SceneObject[] modelPrefab = new SceneObject[KindCount];
    public int[] indexModelOfTypeModels = new int[KindCount];

    /// <summary>A set is worn in place of top and trousers.</summary>
    public bool isEquipSet;

    public bool isEnaleHead = true;
    public bool isEnableGlasses = true;

    /// <summary>The model whose textures the panel shows, and its position among those of its kind.</summary>
    public ModelHandle currentModel = null!;
    /// <summary>
    /// Step counts from here, so it has to be a position within the open kind.
    /// </summary>
    public int indexModel;

    public string materialNameBefore = "";

    private List<ModelHandle>[] _modelsByKind = [];
    private Transform[] _slotsByKind = [];

    public List<byte[]> bytesLoad => currentModel.bytesLoad;

    /// <summary>
    /// Looked up anew at each use, so a change of the name in ListTextureManager takes effect at
    /// once. An unknown name counts as the head.
    /// </summary>
    private int OpenKind => KindOf(listTextureManager.typeModelEquip) ?? 0;

    protected override void OnCreate()
    {
        // Both arrays are indexed by the number of a ModelType, so their order must be that of the
        // enum. The slots are copied here; one that is assigned later would not be used.
        _slotsByKind = [Head, Body, Pants, Shoes, Set, Glasses, Vehicle, Backpack, Pet];
        _modelsByKind =
            [modelsHead, modelsBody, modelsPants, modelsShoes, modelsSet, modelsGlasses, modelsVehicle, modelsBackpack, modelsPet];
        foreach (var model in materialManager.models) _modelsByKind[(int)model.modelType].Add(model);
    }

    protected override void OnFirstFrame()
    {
        defaultShirt.SetActive(false);
        defaultPants.SetActive(false);
        defaultShoes.SetActive(false);

        var outfit = SaveModelSystem.LoadIndexModelCreateOfType(folderName) ?? new ModelsCreateData();
        // Without a stored outfit, default data takes its place, and a kind that the stored list
        // lacks starts from 0. Each kind needs at least one model, because PutOn takes one from
        // its list.
        for (var kind = 0; kind < KindCount; kind++)
            PutOn(kind, SaveModelSystem.PositionWithin(outfit.GetIndexModelTypeData().ElementAtOrDefault(kind), _modelsByKind[kind].Count));

        // Only after the loop, since ShowSet switches worn objects on and off and reads those of
        // all kinds to cover the skin.
        ShowSet(outfit.GetIsEquipSetData());
        UpdateHead();
        indexModel = indexModelOfTypeModels[(int)ModelType.Head];
        currentModel = Worn(ModelType.Head);
        materialManager.LoadIndexTextureOfModels();
    }

    /// <summary>Null for an unknown kind.</summary>
    public List<ModelHandle>? GetModelList(string kind) => GetModelListbyIndex(KindOf(kind) ?? -1);

    /// <summary>
    /// Beyond the kinds the result is null, also for the -1 that GetModelList passes for an unknown
    /// name.
    /// </summary>
    public List<ModelHandle>? GetModelListbyIndex(int kind) => _modelsByKind.ElementAtOrDefault(kind);

    public Transform? GetSlotTranformModel(string kind) => KindOf(kind) is { } known ? GetSlotEquip(known) : null;

    // These four take an unknown kind for the head.
    public Transform GetSlotEquip(int kind) => _slotsByKind[SaveModelSystem.PositionWithin(kind, KindCount)];
    public SceneObject GetModelPrefabType(string kind) => modelPrefab[KindOf(kind) ?? 0];
    public void SetModelPrefab(SceneObject worn, string kind) => modelPrefab[KindOf(kind) ?? 0] = worn;
    public int GetIndexModelOfTypeModels(string kind) => indexModelOfTypeModels[KindOf(kind) ?? 0];

    public void SetIndexModelOfTypeModels(string kind, int position)
    {
        if (KindOf(kind) is { } known) indexModelOfTypeModels[known] = position;
    }

    public int GetIndexTextureOfModel(string kind) => Worn((ModelType)(KindOf(kind) ?? 0)).indexTextureOfModel;

    public void SetIndexTextureOfModel(int position) => Worn((ModelType)OpenKind).indexTextureOfModel = position;

    public ModelHandle Worn(ModelType kind) => _modelsByKind[(int)kind][indexModelOfTypeModels[(int)kind]];

    public void SwitchModelToRight() => Step(1);

    public void SwitchModelToLeft() => Step(-1);

    /// <summary>Wears the model at a position among those of the open kind; nothing for one beyond them.</summary>
    public void CreateModelSelectedFromButton(int position)
    {
        if (position >= _modelsByKind[OpenKind].Count) return;

        // PutOn overwrites this reference, so the old object has to go first or it would stay on
        // the avatar.
        modelPrefab[OpenKind].Destroy();
        PutOn(OpenKind, position);
        indexModel = position;
        currentModel = Worn((ModelType)OpenKind);

        // All lights go out before one goes on, so that a single button is lit.
        modelCanvasManager.ResetHighLightButton();
        modelCanvasManager.EnableHightLightAfterSwitchModelType(position);
        // Needs currentModel and indexModel from above, as it lists that model's textures and
        // lights the worn one.
        listTextureManager.ShowCurrentModel();
        // Both run whatever the kind: a new head or new glasses must obey their switches, and
        // UpdateHead also covers the skin anew, for instance after a change of shoes.
        UpdateHead();
        UpdateGlasses();
    }

    public void UpdateIsEnableHead()
    {
        isEnaleHead = !isEnaleHead;
        UpdateHead();
    }

    public void UpdateIsEnableGlasses()
    {
        isEnableGlasses = !isEnableGlasses;
        UpdateGlasses();
    }

    /// <summary>
    /// Switches the slot rather than the model in it, so the state outlasts a change of pet. The
    /// vehicle works the same way.
    /// </summary>
    public void UpdateStatePet() => petSlot.SetActive(!petSlot.IsActive);

    public void UpdateStateVehicle() => vehicleSlot.SetActive(!vehicleSlot.IsActive);

    public bool SaveModelsEquipOnCharacter() => SaveModelSystem.SaveIndexModelCreateOfType(folderName, indexModelOfTypeModels, isEquipSet);

    public void DisableShirtAndPants() => ShowSet(true);

    public void EnableShirtAndPants() => ShowSet(false);

    public void UpdateHair(string kind, ModelHandle model)
    {
        if (kind == nameof(ModelType.Head)) Hair.SetActive(!model.isDisableHair);
    }

    public void UpdateHead()
    {
        modelPrefab[(int)ModelType.Head].SetActive(isEnaleHead);
        // A model may replace the hair only while it is visible; with the head switched off, the
        // hair comes back.
        if (isEnaleHead) UpdateHair(nameof(ModelType.Head), Worn(ModelType.Head));
        else Hair.SetActive(true);

        // Comes last because it asks which models are active, and the head may just have changed.
        CoverSkin();
    }

    public void UpdateGlasses() => modelPrefab[(int)ModelType.Glasses].SetActive(isEnableGlasses);

    public void SetMaterialTexture(Texture texture) => currentModel.material.MainTexture = texture;

    public void LoadAllTexturesModels() => materialManager.models.ForEach(model => model.LoadTexturesOfModel());

    /// <summary>
    /// The name must match exactly, with its capitals: "Head" gives 0, "head" gives null.
    /// </summary>
    private static int? KindOf(string name) => Array.IndexOf(Enum.GetNames<ModelType>(), name) is >= 0 and var kind ? kind : null;

    private void Step(int by)
    {
        var count = _modelsByKind[OpenKind].Count;
        // Wraps around at both ends. With 5 models, a step left from 0 gives (0 - 1 + 5) % 5 = 4,
        // and a step right from 4 gives 10 % 5 = 0. Without the added count the first would be -1.
        CreateModelSelectedFromButton((indexModel + by + count) % count);
    }

    /// <summary>
    /// Leaves the object worn before to the caller. The list of kind buttons must already hold one
    /// for this kind, at the kind's number.
    /// </summary>
    private void PutOn(int kind, int position)
    {
        var model = _modelsByKind[kind][position];
        indexModelOfTypeModels[kind] = position;
        modelPrefab[kind] = model.Shape.Wear(GetSlotEquip(kind).Object, mannequin.Skeleton);
        listTextureManager.ButtonSwitchModelType[kind].SetCurrentEquip(model);
    }

    /// <summary>
    /// Set on the one hand, top and trousers on the other: one side is visible at a time. The
    /// objects of both stay, so switching back needs no new ones.
    /// </summary>
    private void ShowSet(bool isWorn)
    {
        isEquipSet = isWorn;
        modelPrefab[(int)ModelType.Set].SetActive(isWorn);
        modelPrefab[(int)ModelType.Body].SetActive(!isWorn);
        modelPrefab[(int)ModelType.Pants].SetActive(!isWorn);
        CoverSkin();
    }

    /// <summary>
    /// Only active models count, so a head that is switched off or a top under a set hides nothing.
    /// </summary>
    private void CoverSkin() => mannequin.Cover(
        [.. Enum.GetValues<ModelType>().Where(kind => modelPrefab[(int)kind].IsActive).SelectMany(kind => Worn(kind).Shape.Hides)]);
}
