using Mirad;

namespace UniCinematic;

public enum ECinemaicClipTrackType { Undefine = -1, Base = 0, Camera = 1, Object = 2 }

/// <summary>Everything that the camera or one actor does in a clip.</summary>
/// <param name="Role">The actor; only object tracks have one.</param>
/// <param name="Frames">Sorted by frame number.</param>
public sealed record CinematicTrack(ECinemaicClipTrackType Type, string Name, CinematicRole? Role, CinematicFrame[] Frames);

/// <param name="DataID">A row of the type's table; below 1 the model is loaded by its path.</param>
/// <param name="IsLocal">Use a copy of the player, or the owner of a private cinematic.</param>
public sealed record CinematicRole(ModelDataType DataType, int DataID, int DataIndex, string ModelPath, bool IsLocal);

public sealed record CinematicFrame(int KeyFrame, CinematicCommand[] Commands);

/// <summary>The parameters are only decoded when the command is executed.</summary>
public readonly record struct CinematicCommand(int Id, byte[] Parameters);
