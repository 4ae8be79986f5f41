/*
 * Applies blending, culling, depth and scissor settings to the OpenGL context and remembers them,
 * so that equal settings cost no calls. Set compares a material's state as a whole, while winding
 * and clip are compared separately, since they also depend on the view and the command. The memory
 * is right only as long as other code leaves these settings alone or drops what is remembered, as
 * AllowDepth does.
 */
using Silk.NET.OpenGL;

namespace Mirad.Devices;

/// <summary>Blending, depth test, culling and clipping; only sets what differs from the last draw.</summary>
internal sealed class GlState(GL gl)
{
    /// <summary>
    /// Null means unknown, so that the next Set sends everything.
    /// </summary>
    private DrawState? _last;
    private PixelRect _clip;
    private bool? _flipped;

    public void Set(in DrawState state)
    {
        if (_last == state) return;
        if (_last is not { } last || last.Blends != state.Blends) SetEnabled(EnableCap.Blend, state.Blends);
        // Alpha has fixed factors whatever the colour uses, so coverage adds up in the target: 0.5
        // over 0.5 gives 0.75.
        if (state.Blends)
            gl.BlendFuncSeparate(Factor(state.SourceBlend), Factor(state.TargetBlend), BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        if (state.Cull == DrawState.CullNothing) gl.Disable(EnableCap.CullFace);
        else
        {
            gl.Enable(EnableCap.CullFace);
            gl.CullFace(state.Cull == DrawState.CullBack ? TriangleFace.Back : TriangleFace.Front);
        }
        gl.DepthFunc(Test(state.DepthTest));
        gl.DepthMask(state.DepthWrite);
        _last = state;
    }

    /// <summary>Front faces are clockwise; a mirrored view or matrix reverses them.</summary>
    public void SetFlipped(bool flipped)
    {
        if (_flipped == flipped) return;
        _flipped = flipped;
        gl.FrontFace(flipped ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
    }

    /// <summary>In pixels of the target.</summary>
    public void SetClip(in PixelRect clip)
    {
        if (_clip == clip) return;
        // The scissor test is switched only when clipping starts or ends; between two real clips
        // only the rectangle changes.
        if (clip.IsWhole || _clip.IsWhole) SetEnabled(EnableCap.ScissorTest, !clip.IsWhole);
        if (!clip.IsWhole) gl.Scissor(clip.X, clip.Y, (uint)clip.Width, (uint)clip.Height);
        _clip = clip;
    }

    /// <summary>Clearing needs depth writes, which the last draw may have disabled.</summary>
    public void AllowDepth()
    {
        gl.DepthMask(true);
        // Without this, a next draw with the same state as the last would return early from Set
        // and keep depth writes on.
        _last = null;
    }

    private void SetEnabled(EnableCap what, bool on)
    {
        if (on) gl.Enable(what);
        else gl.Disable(what);
    }

    /// <summary>
    /// A number that isn't listed, 1 among them, gives One.
    /// </summary>
    private static BlendingFactor Factor(int number) => number switch
    {
        0 => BlendingFactor.Zero,
        2 => BlendingFactor.DstColor,
        3 => BlendingFactor.SrcColor,
        4 => BlendingFactor.OneMinusDstColor,
        5 => BlendingFactor.SrcAlpha,
        6 => BlendingFactor.OneMinusSrcColor,
        7 => BlendingFactor.DstAlpha,
        8 => BlendingFactor.OneMinusDstAlpha,
        9 => BlendingFactor.SrcAlphaSaturate,
        10 => BlendingFactor.OneMinusSrcAlpha,
        _ => BlendingFactor.One,
    };

    /// <summary>
    /// Numbers that aren't listed, such as 0 and 4, give Lequal.
    /// </summary>
    private static DepthFunction Test(int number) => number switch
    {
        1 => DepthFunction.Never,
        2 => DepthFunction.Less,
        3 => DepthFunction.Equal,
        5 => DepthFunction.Greater,
        6 => DepthFunction.Notequal,
        7 => DepthFunction.Gequal,
        8 => DepthFunction.Always,
        _ => DepthFunction.Lequal,
    };
}
