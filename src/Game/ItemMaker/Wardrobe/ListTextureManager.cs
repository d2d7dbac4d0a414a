using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>The wardrobe's panel of the current model's textures, where one is worn or deleted. It also stores the wardrobe.</summary>
public class ListTextureManager : Script
{
    public SceneObject TextureView = null!;
    public SceneObject confirmDeleteTexutre = null!;
    public Widget containTextrues = null!;
    public Func<Widget, Choice> SkinOfMoelButtonPrefab = parent => parent.AddChoice("Texture");
    public ModelEditManager modelEditManager = null!;
    public MaterialManager materialManager = null!;
    public CanvasBaseAnimation canvasBaseAnimation = null!;

    /// <summary>By kind.</summary>
    public readonly List<SelectTypeEquip> ButtonSwitchModelType = [];

    public readonly List<SelectTexture> textureArrayButton = [];
    public List<Texture> textureList = [];

    /// <summary>The kind that is open.</summary>
    public string typeModelEquip = nameof(ModelType.Head);

    /// <summary>The selected texture, which a delete takes.</summary>
    public int indexTextureDelete;

    /// <summary>Buttons wait for their pictures, from the one at <see cref="countSprite"/> on.</summary>
    public bool isSetSprite = true;

    public int countSprite;

    private ModelHandle Current => modelEditManager.currentModel;

    protected override void OnFirstFrame() => TextureView.SetActive(false);

    protected override void OnQuit() => SaveWardrobe();

    public void EnableTextureView() => TextureView.SetActive(true);

    /// <summary>Builds the buttons anew and lights that of the worn texture.</summary>
    public void ShowCurrentModel()
    {
        Current.LoadWhatWasLocked();
        ApplyTextureList();
        CreateSkinOfModelButton();
        AddSpriteToImageButton();
        EnableHighLightTextureButton(modelEditManager.indexModel);
    }

    public void ApplyTextureList() => textureList = Current.texturesOfModel;

    public void CreateSkinOfModelButton()
    {
        foreach (var button in textureArrayButton) button.Object.Destroy();
        textureArrayButton.Clear();

        for (var i = 0; i < textureList.Count; i++)
        {
            var choice = SkinOfMoelButtonPrefab(containTextrues).Named($"Texture {i}");
            var button = choice.Object.Add<SelectTexture>();
            button.index = i;
            button.modelSkin = choice;
            button.listTextureManager = this;
            choice.Clicked.Add(button.SendTextureSelect2);
            textureArrayButton.Add(button);
        }
    }

    public void ResetTextureArray() => textureArrayButton.ForEach(button => button.modelSkin.ShowThumbnail(null));

    public void AddSpriteToImageButton()
    {
        foreach (var (button, sprite) in textureArrayButton.Zip(Current.spritesOfTexModel))
            button.modelSkin.ShowThumbnail(sprite.Texture);
    }

    /// <summary>The same for one button at each call, as long as <see cref="isSetSprite"/> holds.</summary>
    public void AddSpriteToButton()
    {
        if (isSetSprite && countSprite < textureArrayButton.Count)
        {
            textureArrayButton[countSprite].modelSkin.ShowThumbnail(textureList[countSprite]);
            countSprite++;
        }

        if (countSprite < textureArrayButton.Count) return;

        isSetSprite = false;
        countSprite = 0;
    }

    public void ResetHighLighTextureButton() => textureArrayButton.ForEach(button => button.modelSkin.IsLit = false);

    /// <param name="position">Of a model among those of the open kind.</param>
    public void EnableHighLightTextureButton(int position)
    {
        indexTextureDelete = modelEditManager.GetModelList(typeModelEquip)![position].indexTextureOfModel;
        textureArrayButton[indexTextureDelete].modelSkin.IsLit = true;
    }

    /// <summary>The last texture is gone, and the one at this position before it is worn.</summary>
    public void UpdateHighLightTextureButtonAfterDeleteTex(int position)
    {
        textureArrayButton[position].modelSkin.IsLit = true;
        indexTextureDelete = --Current.indexTextureOfModel;
    }

    public void ResetOnModelList() => ButtonSwitchModelType.ForEach(button => button.onModelsList = false);

    public SelectTypeEquip? GetTextureButton() => ButtonSwitchModelType.Find(button => button.modelType.ToString() == typeModelEquip);

    public Texture? GetTexture(int position) => Current.Textures.ElementAtOrDefault(position)?.Texture;

    /// <summary>The current model wears the texture with its metallic and smoothness; nothing for a position beyond its list.</summary>
    public void Wear(int position)
    {
        if (position >= textureList.Count) return;

        PutOnMaterial(position);
        modelEditManager.SetIndexTextureOfModel(position);
        ResetHighLighTextureButton();
        EnableHighLightTextureButton(modelEditManager.indexModel);
    }

    public void OnDeleteTextureWindow()
    {
        if (indexTextureDelete > 0) confirmDeleteTexutre.SetActive(true);
        else canvasBaseAnimation.timeDisplay = 1;
    }

    public void DontDelete() => confirmDeleteTexutre.SetActive(false);

    /// <summary>Afterwards the model wears the texture that moved into the gap, or the last one.</summary>
    public void ConfirmDelete()
    {
        confirmDeleteTexutre.SetActive(false);
        if (indexTextureDelete == 0) return;

        Current.DeleteTextureOfModel(indexTextureDelete);
        ApplyTextureList();
        CreateSkinOfModelButton();
        AddSpriteToImageButton();
        PutOnMaterial(Math.Min(indexTextureDelete, textureList.Count - 1));
        if (indexTextureDelete == textureList.Count) UpdateHighLightTextureButtonAfterDeleteTex(indexTextureDelete - 1);
        else EnableHighLightTextureButton(modelEditManager.indexModel);
    }

    /// <summary>Writes every file, also after one has failed. True when all are written.</summary>
    public bool SaveWardrobe() =>
        materialManager.AddValuesForIndexTextureOfModels()
        & modelEditManager.SaveModelsEquipOnCharacter()
        & materialManager.SaveMainTextures()
        & materialManager.SaveAllTextureOfModels();

    /// <summary>Stores the wardrobe and goes to the item maker's menu.</summary>
    public void LoadSceneModelSelection()
    {
        SaveWardrobe();
        materialManager.DestroyMaterialManager();
        SceneNav.Leave(SceneNameConfig.ITEM_MAKER_MENU);
    }

    private void PutOnMaterial(int position)
    {
        materialManager.SetmainTextures(Current.material.Name, textureList[position]);
        materialManager.SetFloatValuesForMaterial(Current.material.Name, Current, position);
    }
}
