/*
 * Names the columns of two tables, one keyed by int and one by text; each getter takes a position
 * counted from 0.
 */
#pragma warning disable
#nullable enable annotations
using System.Collections.Generic;
namespace Mirad;
public sealed class FoodData : IntKeyedRow<FoodData>
{
public int ID => GetInt(0);
public string Name => GetUTFString(1);
public List<float>? Taste => GetSingleFloat(2);
}
public sealed class SpiceData : TextKeyedRow<SpiceData>
{
public string Index => GetString(0);
public short Heat => GetShort(1);
}
