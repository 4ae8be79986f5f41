/*
 * Runs one camera's render from its first hook to its last command buffer. Render collects the
 * visuals into a pooled CameraPass, draws them, then runs command buffers and image effects, with
 * callbacks in between. With image effects the scene first goes into a rented texture, and the
 * effects carry it on to the target. Current and RenderTexture.Active are shared by all cameras,
 * so they are set for the duration and put back afterwards, also after an exception.
 */
namespace Mirad.Engine;

public sealed partial class Camera
{
    private readonly List<Behaviour> _imageEffects = [];
    private readonly List<(CameraEvent Event, CommandBuffer Buffer)> _commands = [];

    /// <summary>The camera that is rendering.</summary>
    public static Camera? Current { get; private set; }

    public static int Count => All.Length;

    public static void MakeCurrent(Camera? camera) => Current = camera;

    public static Action<Camera>? BeforeAnyCulls { get; set; }

    public static Action<Camera>? BeforeAnyRenders { get; set; }

    public static Action<Camera>? AfterAnyRendered { get; set; }

    public void AddCommandBuffer(CameraEvent moment, CommandBuffer buffer) => _commands.Add((moment, buffer));

    /// <summary>
    /// Removes one matching pair; a buffer added twice for the same moment has to be removed twice.
    /// </summary>
    public void RemoveCommandBuffer(CameraEvent moment, CommandBuffer buffer) => _commands.Remove((moment, buffer));

    /// <summary>Renders now, even if the camera is disabled.</summary>
    public void Render() => Render(null, "");

    /// <summary>Renders now. This shader replaces that of all objects whose own has the tag; the others are skipped.</summary>
    public void RenderWith(Shader shader, string tag) => Render(shader, tag);

    private void Render(Shader? replacement, string tag)
    {
        // A hook may render another camera; restoring these values lets the outer render continue
        // with its own.
        var (outerCamera, outerTarget) = (Current, RenderTexture.Active);
        Current = this;
        try
        {
            BeforeAnyCulls?.Invoke(this);
            RunHooks(Hook.BeforeCull, Call.BeforeCull);
            // Comes after the cull hooks, so an effect that they switch on or off already counts
            // in this render.
            FindImageEffects(replacement);
            var source = _imageEffects.Count > 0 ? RenderTexture.Rent(PixelWidth, PixelHeight, 24) : null;
            RenderTexture.Active = source ?? Target;

            var pass = CameraPass.Rent();
            pass.Collect(this, replacement, tag);
            // Too late to change which visuals are drawn, but pass.Draw reads the clear flags and
            // matrices from the camera after this.
            BeforeAnyRenders?.Invoke(this);
            RunHooks(Hook.BeforeRender, Call.BeforeRender);
            pass.Draw(this, source);
            CameraPass.Return(pass);

            RunCommands(CameraEvent.BeforeImageEffects, source ?? Target);
            if (source is not null) ApplyImageEffects(source);
            RunCommands(CameraEvent.AfterEverything, Target);
            AfterAnyRendered?.Invoke(this);
        }
        finally
        {
            (Current, RenderTexture.Active) = (outerCamera, outerTarget);
        }
    }

    private void RunCommands(CameraEvent moment, RenderTexture? picture)
    {
        // A buffer must not add or remove command buffers of this camera while it runs: changing
        // the list makes the foreach throw.
        foreach (var (when, buffer) in _commands)
            if (when == moment) buffer.Run(picture);
    }

    private void FindImageEffects(Shader? replacement)
    {
        _imageEffects.Clear();
        if (replacement is not null) return;
        foreach (var part in GameObject.Components)
            if (part is Behaviour { IsOn: true } behaviour && (behaviour.Overrides & Hook.AfterRender) != 0)
                _imageEffects.Add(behaviour);
    }

    /// <summary>Passes the image from one image effect to the next; the last one writes into the camera's target.</summary>
    private void ApplyImageEffects(RenderTexture source)
    {
        // The scene's depth is in the rented source, which the loop below gives back, so it has to
        // be copied first.
        if (IsDrawnOver()) Painter.CopyDepth(source, Target);
        for (var i = 0; i < _imageEffects.Count; i++)
        {
            var last = i == _imageEffects.Count - 1;
            // With two effects, the first goes from the scene texture to a rented one, the second
            // from that to the target. Only the last target can be null, for the window.
            var target = last ? Target : RenderTexture.Rent(source.Width, source.Height, 24);
            RenderTexture.Active = target;
            try
            {
                Call.AfterRender(_imageEffects[i], source, target);
            }
            catch (Exception e)
            {
                Log.Exception(e, _imageEffects[i]);
                // A failed effect becomes a plain copy, so the next one still gets a picture.
                Painter.Copy(source, target);
            }
            RenderTexture.Return(source);
            if (!last) source = target!;
        }
    }

    /// <summary>True if the next camera draws onto this image, and so needs its depth buffer.</summary>
    private bool IsDrawnOver()
    {
        // Only the nearest higher depth on the same target matters. With depths 0, 1 and 2, camera
        // 0 looks at camera 1 alone: if that one clears depth, the result is false whatever camera
        // 2 does.
        Camera? next = null;
        foreach (var camera in Stage.Current.Cameras)
            if (camera.Depth > Depth && camera.Target == Target && (next is null || camera.Depth < next.Depth)) next = camera;
        return next is { ClearFlags: ClearFlags.Nothing };
    }

    private void RunHooks(Hook hook, Action<Behaviour> call)
    {
        // By index, because a hook may add a component.
        var parts = GameObject.Components;
        for (var i = 0; i < parts.Count; i++)
            if (parts[i] is Behaviour { IsOn: true } behaviour && (behaviour.Overrides & hook) != 0)
                behaviour.Run(call);
    }
}
