using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>Picks the colour that fills the background, and keeps the material's sliders and the painter's switches.</summary>
public class BodyPaintPicker : ColorPicker
{
    public Slider metallic = null!;
    public Slider smoothness = null!;

    /// <summary>A fill covers the marks too.</summary>
    public bool overwrite;

    /// <summary>The brush is mirrored.</summary>
    public bool hflip, vflip;

    protected override float Darkest => 0.1f;

    protected override void OnFirstFrame()
    {
        var material = liveryCreator.canvasMaterial;
        material.SetTexture("_DetailAlbedoMap", null);
        material.SetNumber("_FirstTexUVSet", 0);
        metallic.SetSilently(material.GetNumber(ModelHandle.Metallic));
        smoothness.SetSilently(material.GetNumber(ModelHandle.Smoothness));
    }

    public void MetallicChange() => liveryCreator.canvasMaterial.SetNumber(ModelHandle.Metallic, metallic.Value);

    public void SmoothnessChange() => liveryCreator.canvasMaterial.SetNumber(ModelHandle.Smoothness, smoothness.Value);

    public void Overwrite() => overwrite = !overwrite;

    public void HFlip() => hflip = !hflip;

    public void VFlip() => vflip = !vflip;

    // While the button is down the whole model shows the colour; the texture is filled once, at the release.
    protected override void OnPicking() => liveryCreator.ShowPlain(resultColor);

    protected override void OnPicked()
    {
        liveryCreator.ShowPlain(null);
        liveryCreator.bodypaintFinal();
        liveryCreator.colorReUseManager.SetColorElement(resultColor);
        sampleColor.Take(resultColor);
    }
}
