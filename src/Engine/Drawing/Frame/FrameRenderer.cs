/*
 * Takes one frame from culling to the finished picture. Draw lets the frame gather its numbers and
 * visible things, then prepares shadows, mirror and uniforms, draws the scene, runs the effects on
 * its light and grades the result into the target. The passes share one Frame and hand textures on
 * through it and through bound texture units, so their order matters. The size is fixed at
 * construction; another size needs another renderer.
 */
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Draws a scenery as one camera sees it, pass by pass, into a picture of one size.</summary>
internal sealed class FrameRenderer : IDisposable
{
    private readonly GraphicsDevice _device;
    private readonly Frame _frame;
    private readonly ShadowPass _shadows;
    private readonly DepthPass _depth = new();
    private readonly SolidPass _solid = new();
    private readonly SkyPass _sky = new();
    private readonly WaterPass _water = new();
    private readonly BlendedPass _blended = new();
    private readonly BlobPass _blobs = new();
    private readonly GradingPass _grading = new();
    /// <summary>
    /// These passes and targets are made when a quality first asks for them and then kept until
    /// Dispose, so switching a setting off and on does not build them again.
    /// </summary>
    private MirrorPass? _mirror;
    private LightMaskPass? _lightMask;
    private OutlinePass? _outline;
    private SplitPass? _split;
    private BloomPass? _bloom;
    private FarBlurPass? _farBlur;
    private ExposurePass? _exposure;
    private Framebuffer? _samples, _graded;

    public int Width => _frame.Width;
    public int Height => _frame.Height;
    public int Triangles { get; private set; }

    public FrameRenderer(GraphicsDevice device, int width, int height)
    {
        _device = device;
        _frame = new Frame(device, width, height);
        _shadows = new ShadowPass(device);
    }

    /// <summary>Draws into a target of the same size, or on the window.</summary>
    public void Draw(Scenery scenery, Quality quality, in Viewpoint view, float seconds, RenderTarget? target)
    {
        _frame.Begin(scenery, quality, view, seconds);
        // Begin may have changed it: samples are dropped where there is no rich light, so the
        // caller's copy must not be used from here on.
        quality = _frame.Quality;
        PrepareLight(quality);
        DrawScene(quality);
        DrawEffects(quality);
        Finish(quality, target);
    }

    public void Dispose()
    {
        foreach (var pass in (FramePass?[])[_shadows, _mirror, _lightMask, _split, _outline, _bloom, _farBlur, _exposure]) pass?.Dispose();
        _samples?.Dispose();
        _graded?.Dispose();
        _frame.Light.Dispose();
    }

    private void PrepareLight(Quality quality)
    {
        if (quality.HasShadows) Run(_shadows);
        if (HasMirror(quality)) Run(_mirror ??= new MirrorPass(_device, Width, Height));
        // Shadows and mirror draw with altered numbers of their own, so the camera's numbers are
        // uploaded after them and hold for the scene.
        _frame.Block.Set(_frame.Numbers);
        _frame.Drawer.Upload(_frame.Seen);
    }

    private void DrawScene(Quality quality)
    {
        // With samples the scene goes into a separate target and has to be copied to the light
        // textures before the effects can read it; otherwise both are the same.
        _frame.Canvas = quality.HasSamples ? _samples ??= Framebuffer.WithSamples(_device, Width, Height, 4) : _frame.Light;
        // The quick way is for a mask without rich light. Begin has ruled out samples there, so
        // its canvas is the light textures themselves.
        if (quality.HasRichLight || !quality.HasMask) DrawSolidThings(quality);
        else DrawSolidThingsQuickly();

        // Read before sky, water and blended things, so whatever those add is not in the number.
        Triangles = _frame.Drawer.Triangles;
        if (!_frame.View.HasClearGround) Run(_sky);

        // The dark spots wait for all cores in any case.
        _device.Presenter?.ShowLast();

        // Before water and all else that is see-through, since they lie on the ground below it. Only samples have no depth picture yet.
        var hasBlobs = !quality.HasShadows;
        if (hasBlobs && !quality.HasSamples) Run(_blobs);
        if (_frame.Scenery.Waters.Count > 0) Run(_water);

        // What has faded still writes its depth, and would cut off the outline of what one sees through it.
        if (_frame.Seen.HasOutlines) Run(_outline ??= new OutlinePass(_frame));
        if (_frame.Seen.Blended.Count > 0) Run(_blended);
        // Effects read the light textures, and so do the dark spots, which need the depth copied
        // here.
        if (quality.HasSamples) _frame.Canvas.CopyTo(_frame.Light, Framebuffer.Everything);
        if (hasBlobs && quality.HasSamples) Run(_blobs);
    }

    private void DrawSolidThings(Quality quality)
    {
        _frame.Canvas.Bind();
        _device.GL.ClearColor(0, 0, 0, 0);
        _device.GL.Clear(Framebuffer.Everything);
        if (quality.HasMask)
        {
            // The mask is made from this depth, so it has to be complete before the light mask
            // runs.
            Run(_depth);
            Run(_lightMask ??= new LightMaskPass(_device, Width, Height));
            // Begin clears the features each frame, so they are added anew, before the solid pass
            // picks its shaders.
            _frame.Features |= ShaderFeatures.Masked;
            if (quality.HasSamples) _frame.Features |= ShaderFeatures.Samples;
            // The light mask draws elsewhere, so the solid pass needs the canvas bound again.
            _frame.Canvas.Bind();
        }
        Run(_solid);
    }

    private void DrawSolidThingsQuickly()
    {
        Run(_split ??= new SplitPass(_frame));
        Run(_lightMask ??= new LightMaskPass(_device, Width, Height));
        _split.Join(_frame);
    }

    private void DrawEffects(Quality quality)
    {
        // Full-screen passes must not be rejected by old depth; Finish switches the test on again
        // after grading.
        _device.GL.Disable(EnableCap.DepthTest);
        if (quality.HasBloom) Run(_bloom ??= new BloomPass(_device, Width, Height));
        if (quality.HasAutoExposure) Run(_exposure ??= new ExposurePass(_device));
        if (_frame.HasFarBlur) Run(_farBlur ??= new FarBlurPass(_device, Width, Height));
    }

    private void Finish(Quality quality, RenderTarget? target)
    {
        // Smoothing reads the graded picture as a texture, so grading then needs a target in
        // between; without smoothing it draws straight to the destination.
        if (quality.HasSmoothEdges) (_graded ??= new Framebuffer(_device, new GpuTexture(_device, Width, Height, Texels.Color))).Bind();
        else _device.Bind(target);
        Run(_grading);
        _device.GL.Enable(EnableCap.DepthTest);
        if (!quality.HasSmoothEdges) return;

        // A picture for the window goes to the presenter if there is one, and is not smoothed
        // here. Otherwise it is smoothed into the target, or into framebuffer 0, the window.
        if (target == null && _device.Presenter is { } presenter) presenter.Take(_graded!.Color!);
        else EdgeSmoother.Draw(_device, _graded!.Color!, target?.FramebufferOn(_device).Id ?? 0);
    }

    private bool HasMirror(Quality quality) => quality.HasMirror && _frame.Scenery.Waters.Count > 0;

    private void Run(FramePass pass) => pass.Draw(_frame);
}
