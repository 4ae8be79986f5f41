/*
 * Gives callers a ground height for a position.
 */
using Mirad.Maths;

namespace Trevan;

public interface IHeightmap
{
    float SampleHeight(Vector3 position);
}
