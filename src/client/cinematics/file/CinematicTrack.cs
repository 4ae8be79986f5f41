using Mirad;

namespace UniCinematic;

public enum ECinemaicClipTrackType { Undefine = -1, Base = 0, Camera = 1, Object = 2 }

/// <summary>All that the camera or one actor does in a clip.</summary>
/// <param name="Role">Who acts; only an object track has one.</param>
/// <param name="Frames">In the order of their numbers.</param>
public sealed record CinematicTrack(ECinemaicClipTrackType Type, string Name, CinematicRole? Role, CinematicFrame[] Frames);

/// <param name="DataID">A row of the type's table; below 1 the model is loaded from its path.</param>
/// <param name="IsLocal">A copy of the player acts, or the owner of a private film.</param>
public sealed record CinematicRole(ModelDataType DataType, int DataID, int DataIndex, string ModelPath, bool IsLocal);

public sealed record CinematicFrame(int KeyFrame, CinematicCommand[] Commands);

/// <summary>Its parameters stay bytes until it comes due.</summary>
public readonly record struct CinematicCommand(int Id, byte[] Parameters);
