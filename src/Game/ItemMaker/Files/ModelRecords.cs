using Quorrin.ItemMaker;

// These records stand in no namespace: their files name them by the bare class name. Fields are stored in this order.

/// <summary>The model that was chosen last.</summary>
public class ModelDataSave
{
    public int indexData = 1;
    public int indexButtonData = 1;
    public string? modelTypeData;

    public ModelDataSave() { }

    public ModelDataSave(ModelManager manager)
    {
        indexData = manager.index;
        indexButtonData = manager.indexButtonSelected;
        modelTypeData = manager.modelTypeCurrent;
    }

    public int GetIndexData() => indexData;
    public int GetIndexButtonData() => indexButtonData;
    public string? GetModelTypeData() => modelTypeData;
}

/// <summary>The textures of one material as PNG files, the default one first, each with its metallic and smoothness.</summary>
public class TextureDataSaveNew
{
    public List<byte[]> byteSave = [];
    public List<float> metallicValues = [];
    public List<float> smoothValues = [];

    public List<byte[]> GetByteDataSave() => byteSave;
    public List<float> GetMatellicValues() => metallicValues;
    public List<float> GetSmoothValues() => smoothValues;
}

/// <summary>The older form of <see cref="TextureDataSaveNew"/>; it is only read.</summary>
public class TextureDataSave
{
    public byte[][] byteSave = [];
    public float[] metallicValues = [];
    public float[] smoothValues = [];

    public byte[][] GetByteDataSave() => byteSave;
    public float[] GetMatellicValues() => metallicValues;
    public float[] GetSmoothValues() => smoothValues;
}

/// <summary>The texture that each model wears, in the order of the catalogue.</summary>
public class MainTexsOfModelsDataNew
{
    public List<byte[]> bytesDataSave = [];
    public List<float> metallicData = [];
    public List<float> smoothData = [];

    public MainTexsOfModelsDataNew() { }

    public MainTexsOfModelsDataNew(MaterialManager manager)
    {
        bytesDataSave = manager.bytesSave;
        metallicData = manager.metallicValues;
        smoothData = manager.smoothValues;
    }

    public List<byte[]> GetBytesData() => bytesDataSave;
    public List<float> GetMetallicData() => metallicData;
    public List<float> GetSmoothData() => smoothData;
}

/// <summary>The older form of <see cref="MainTexsOfModelsDataNew"/>; it is only read.</summary>
public class MainTexsOfModelsData
{
    public byte[][] bytesDataSave = [];

    public byte[][] GetBytesData() => bytesDataSave;
}

/// <summary>For each model, which of its textures it wears.</summary>
public class IndexTextureData
{
    public int[] indexTextureOfModelData = [];

    public IndexTextureData() { }

    public IndexTextureData(MaterialManager manager) => indexTextureOfModelData = manager.indexTextureOfModels;

    public int[] GetIndexTextureOfModelData() => indexTextureOfModelData;
}

/// <summary>The wardrobe's outfit: for each kind the worn model's position among those of its kind.</summary>
public class ModelsCreateData
{
    public int[] indexModelTypeData = [];
    public bool isEquipSetData;

    public ModelsCreateData() { }

    public ModelsCreateData(int[] indexModelType, bool isEquipSet)
    {
        indexModelTypeData = indexModelType;
        isEquipSetData = isEquipSet;
    }

    public int[] GetIndexModelTypeData() => indexModelTypeData;
    public bool GetIsEquipSetData() => isEquipSetData;
}

/// <summary>Marks that the older files have been converted.</summary>
public class CheckReloadData
{
    public bool isReloaded;
}

/// <summary>A path as a record; no file holds one.</summary>
public class SavePath
{
    public string path { get; set; } = "";
}
