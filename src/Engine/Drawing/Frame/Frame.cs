using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>The picture being drawn: what its passes share and hand on to each other.</summary>
internal sealed class Frame
{
    public GraphicsDevice Device { get; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>Light and depth of the scene in plain textures, which later passes read.</summary>
    public Framebuffer Light { get; }

    public Scenery Scenery { get; set; } = null!;
    public Quality Quality { get; set; }
    public Viewpoint View { get; set; }
    public float Seconds { get; set; }
    public Matrix4x4 WorldToClip { get; private set; }

    /// <summary>The numbers of this picture; the shadow and mirror passes use altered copies for themselves.</summary>
    public FrameUniforms Numbers;
    public FrameBlock Block { get; }

    public VisibleSet Seen { get; } = new();
    public PieceDrawer Drawer { get; }

    /// <summary>Where the scene is drawn: the light textures, or a target with several samples a pixel.</summary>
    public Framebuffer Canvas { get; set; }

    /// <summary>Parts of the shaders that this picture needs as a whole.</summary>
    public ShaderFeatures Features { get; set; }

    /// <summary>For shaders that turn stored depth back into places: plain perspective needs less work than other lenses.</summary>
    public ShaderFeatures LensFeatures =>
        View.Projection is { M34: 1f, M44: 0f, M31: 0f, M32: 0f } ? ShaderFeatures.None : ShaderFeatures.AnyLens;

    public bool HasFarBlur => Quality.HasFarBlur && View.FarBlur.Z > 0;

    /// <summary>Longer for a wide lens, where things look smaller and far models can be taken earlier.</summary>
    public float DistanceScale => Quality.FarModelBias / (View.Projection.M22 * MathF.Tan(19f * MathF.PI / 180f));

    public Frame(GraphicsDevice device, int width, int height)
    {
        Device = device;
        Width = width;
        Height = height;
        Light = new Framebuffer(device, new GpuTexture(device, width, height, Texels.Light),
            new GpuTexture(device, width, height, Texels.DepthAndMarks, smooth: false));
        Canvas = Light;
        Block = new FrameBlock(device);
        Drawer = new PieceDrawer(device);
    }

    public void Begin(Scenery scenery, Quality quality, in Viewpoint view, float seconds)
    {
        quality.HasSamples &= quality.HasRichLight;
        Scenery = scenery;
        Quality = quality;
        View = view;
        Seconds = seconds;
        WorldToClip = view.View * view.Projection;
        FrameFiller.Fill(this, ref Numbers);

        Features = ShaderFeatures.None;
        if (quality.HasRichLight) Features |= ShaderFeatures.Rich | LensFeatures;
        if (Numbers.LampLights[0].W > 0) Features |= ShaderFeatures.Lamps;
        if (scenery.Air.Light.Wetness > 0) Features |= ShaderFeatures.Wet;
        if (quality is { HasMirror: true, HasRichLight: true } && scenery.Waters.Count > 0 && scenery.Air.Light.Wetness > 0)
        {
            Features |= ShaderFeatures.Puddles;
            Numbers.Fog.W = scenery.Waters[0].Height;
        }

        Seen.Gather(scenery, new CullingOptions
        {
            Frustum = new Frustum(WorldToClip),
            LayerMask = view.LayerMask,
            Eye = view.Eye,
            DistanceScale = DistanceScale,
            HasExtras = quality.HasExtras,
            FadeStep = view.FadeStep,
            CutsMeshes = Device.IsSoftware,
            ClearWayTo = view.ClearWayTo,
        });
    }
}
