using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Mirad.Devices;

internal enum GlKind { Texture, Buffer, VertexArray, Framebuffer }

/// <summary>
/// Driver objects to be deleted. Any thread may add them, including the finaliser's; they are deleted on the
/// rendering thread.
/// </summary>
internal sealed class GlDeletionQueue(GL gl)
{
    private readonly ConcurrentQueue<(GlKind Kind, uint Number)> _waiting = new();

    public void Add(GlKind kind, uint number)
    {
        if (number != 0) _waiting.Enqueue((kind, number));
    }

    public void Free()
    {
        while (_waiting.TryDequeue(out var item))
        {
            switch (item.Kind)
            {
                case GlKind.Texture: gl.DeleteTexture(item.Number); break;
                case GlKind.Buffer: gl.DeleteBuffer(item.Number); break;
                case GlKind.VertexArray: gl.DeleteVertexArray(item.Number); break;
                case GlKind.Framebuffer: gl.DeleteFramebuffer(item.Number); break;
            }
        }
    }
}
