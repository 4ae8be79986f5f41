/*
 * Binds the framebuffer for drawing and reading: number 0, the window's, for a null target, or
 * else one made on first use for a pair of colour and depth textures. These are stored with the
 * colour texture, which queues them for deletion when it is freed.
 */
using Silk.NET.OpenGL;

namespace Mirad.Devices;

/// <summary>Binds the render target: the window, or a texture with its own or another texture's depth buffer.</summary>
internal sealed class GlTargets(GL gl, GlTextures textures)
{
    private uint _bound;

    public void Bind(RenderTexture? target, RenderTexture? depthTarget = null)
    {
        // Without a separate depth target, the texture's own depth buffer is used.
        var framebuffer = target is null ? 0 : Find(target, depthTarget ?? target);
        if (_bound == framebuffer) return;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        _bound = framebuffer;
    }

    /// <summary>The driver may reuse deleted ids, so the cached binding is no longer valid.</summary>
    public void ResetBindings()
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        _bound = 0;
    }

    private uint Find(RenderTexture target, RenderTexture depthTarget)
    {
        var color = textures.Find(target);
        // A target drawn once with its own depth and once with another's gets two framebuffers.
        // Depth is 0 if there is no depth buffer.
        var depth = textures.Find(depthTarget).Depth;
        foreach (var known in color.Framebuffers)
            if (known.Depth == depth) return known.Framebuffer;

        var framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        // Find has bound the new framebuffer itself, so Bind then sees it as current.
        _bound = framebuffer;
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, color.Number, 0);
        if (depth != 0)
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, depth, 0);
        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (status != GLEnum.FramebufferComplete) Log.Error($"The driver can't draw into {target} ({status}).");
        // An incomplete framebuffer is kept as well, so the error is logged once and not at each
        // draw.
        color.Framebuffers.Add((depth, framebuffer));
        return framebuffer;
    }
}
