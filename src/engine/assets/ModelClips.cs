/*
 * Converts a glTF animation into a clip with one track per moved node. Read groups the channels by
 * node, and Keys turns each sampler into times and values in the engine's coordinates. The node
 * paths come from ModelNodes, so they match the objects that ModelBuilder creates.
 */
using SharpGLTF.Schema2;

namespace Mirad.Engine;

/// <summary>Reads the animations of a model file.</summary>
internal static class ModelClips
{
    // Cubic spline tracks are rare, so they are sampled at this interval and played as linear keys.
    private const float SplineStep = 1f / 30f;

    public static Clip Read(Animation animation, ModelNodes nodes)
    {
        // Reading the duration reads every track of the animation, so it is done once.
        var clip = new Clip { Name = animation.Name ?? $"clip{animation.LogicalIndex}", Length = animation.Duration };
        foreach (var node in animation.Channels.Where(c => c.TargetNode != null).GroupBy(c => c.TargetNode))
        {
            Keys<Vector3>? position = null, scale = null;
            Keys<Quaternion>? rotation = null;
            foreach (var channel in node)
            {
                if (channel.GetTranslationSampler() is { } translations)
                    position = Keys(translations, clip.Length, ModelSpace.Vector);
                if (channel.GetRotationSampler() is { } rotations) rotation = Keys(rotations, clip.Length, ModelSpace.Rotation);
                if (channel.GetScaleSampler() is { } scales) scale = Keys(scales, clip.Length, ModelSpace.Scale);
            }
            // Nodes outside of the scene have no path and are dropped, as are nodes with none of
            // these three channels, such as those with only morph weights.
            if (nodes.PathOf(node.Key!) is { } path && (position != null || rotation != null || scale != null))
                clip.Moves.Add(new(path, position, rotation, scale));
        }
        return clip;
    }

    private static Keys<TOurs>? Keys<TTheirs, TOurs>(IAnimationSampler<TTheirs> sampler, float length, Func<TTheirs, TOurs> convert)
    {
        (float Time, TTheirs Value)[] keys;
        if (sampler.InterpolationMode == AnimationInterpolationMode.CUBICSPLINE)
        {
            var curve = sampler.CreateCurveSampler();
            // The added sample and Math.Min put the last key exactly at the end: a length of 0.05
            // s gives keys at 0, 0.033 and 0.05.
            keys = [.. Enumerable.Range(0, (int)MathF.Ceiling(length / SplineStep) + 1).Select(i => Math.Min(i * SplineStep, length))
                .Select(t => (t, curve.GetPoint(t)))];
        }
        else
        {
            keys = [.. sampler.GetLinearKeys()];
        }
        var blend = sampler.InterpolationMode == AnimationInterpolationMode.STEP ? KeyBlend.Step : KeyBlend.Linear;
        // Null means that the channel isn't animated, which lets AddRests fill it with the rest
        // pose.
        return keys.Length == 0 ? null : new([.. keys.Select(key => key.Time)], [.. keys.Select(key => convert(key.Value))], blend);
    }
}
