/*
 * Fixes the values that cinematic files and the code reading them must agree on. CinematicHelper
 * checks the tag and the version at the start of a file and cuts texts by the fixed length, and
 * CinematicClipData starts its frame counter from INIT. The command ids are stored in the files as
 * plain integers, so changing one gives existing files another meaning. There is no state here, so
 * the members can be read in any order.
 */
namespace UniCinematic;

/// <summary>The constants of the file format.</summary>
public static class CinematicDef
{
    /// <summary>
    /// Compared with an eight-byte field after the tag, once zero bytes and white space around it
    /// are trimmed. The match is exact, so raising this value makes LoadCinematicData return null
    /// for files written with the former one.
    /// </summary>
    public const string Version = "0.0.1";
    public const string DefaultCinematicRootName = "[CinematicRuntimeRoot]";

    /// <summary>The fixed size of every text in a file, in bytes.</summary>
    public const ushort DefaultWriteStringLength = 128;

    /// <summary>Duration of one frame in seconds.</summary>
    public const float DefaultDelayTime = 1f / 30;

    /// <summary>The part of a frame by which the screen's pictures may be early or late. Every second one falls exactly on a frame.</summary>
    public const float Tolerance = 0.1f;

    /// <summary>Values of a clip's frame counter before and after playback.</summary>
    public const int INIT = -1, END = -2;

    /// <summary>No specific frame: the elapsed time decides.</summary>
    public const int PREVIEW = -3;

    public const int HideRange_LocalPlayer = 0, HideRange_AllPlayers = 1, HideRange_AllMonsters = 2, HideRange_AllSkillTargets = 3;
    public const int TargetRange_All = 0, TargetRange_CurSelected = 1, TargetRange_Attacking = 2, TargetRange_LocalPlayer = 3;
    public const int TEXT_ALIGNMENT_LEFT = 0, TEXT_ALIGNMENT_RGIHT = 1, TEXT_ALIGNMENT_CENTER = 2;

    /// <summary>
    /// ReadFrame stores an id without checking it against this list. An id that isn't here still
    /// loads, because the size stored with the command tells how many bytes to pass over.
    /// </summary>
    public const int CMD_CAMERA = 10;
    public const int CMD_CAMERA_SET_TRANSFORM = 11;
    public const int CMD_CAMERA_SET_PARAM = 12;
    public const int CMD_CAMERA_SET_FOV = 13;
    public const int CMD_CAMERA_SET_SYNC_TYPE = 14;

    public const int CMD_OBJECT = 20;
    public const int CMD_OBJECT_SET_TRANSFORM = 21;
    public const int CMD_OBJECT_SET_ANIM = 22;
    public const int CMD_OBJECT_RELATE_TO_CAMERA_HORIZONTAL_ROTATION = 23;

    public const int CMD_BASIC = 50;
    public const int CMD_BASIC_TIMESCALE = 51;

    public const int CMD_CUSTOM = 100;
    public const int CMD_CUSTOM_SET_POSTPROCESS = 101;
    public const int CMD_CUSTOM_SCENESHAKE = 102;
    public const int CMD_CUSTOM_PLAYVFX = 103;
    public const int CMD_CUSTOM_PLAYSFX = 104;
    public const int CMD_CUSTOM_PLAYBINDVFX = 105;
    public const int CMD_CUSTOM_SET_OBJECT_ACTIVE = 106;
    public const int CMD_CUSTOM_SET_DIALOG = 107;
    public const int CMD_CUSTOM_SET_POPDIALOG = 108;
    public const int CMD_CUSTOM_PAUSE_CINEMATIC = 109;
    public const int CMD_CUSTOM_SHOW_MARGIN = 110;
    public const int CMD_CUSTOM_SET_ALPHA_CHANGE = 111;
    public const int CMD_CUSTOM_END_CINEMATIC = 112;
    public const int CMD_CUSTOM_MODIFY_OBJECT_LAYER = 113;
    public const int CMD_CUSTOM_ENABLE_ENTITY_UPDATE = 114;
    public const int CMD_CUSTOM_HIDE_ALL_TARGET = 115;
    public const int CMD_CUSTOM_PLAY_CAMERA_BINDVFX = 116;
    public const int CMD_CUSTOM_FREEZING_ANIMATION = 117;
    public const int CMD_CUSTOM_SET_TARGETS_LAYER = 118;
    public const int CMD_CUSTOM_SET_ACTIVE_TRIGGER = 119;
    public const int CMD_CUSTOM_SLOT_TRACK_OBJECT = 120;
    public const int CMD_CUSTOM_ENABLE_EQUIPMENT = 121;
    public const int CMD_CUSTOM_SYNC_TRANSFORM_TO_LOCAL = 122;
    public const int CMD_CUSTOM_HIDE_SCENE_DYNAMIC_VFX = 123;
    public const int CMD_CUSTOM_HIDE_SCENE_ATTACKABLE_OBJECTS = 124;
    public const int CMD_CUSTOM_ACTIVE_UI_PANEL = 125;
    public const int CMD_CUSTOM_SHOW_ASIDE = 126;
    public const int CMD_CUSTOM_BOSS_ANIMATION_UI = 127;
    public const int CMD_CUSTOM_AVATAR_UNIT_EFFECT = 128;
    public const int CMD_CUSTOM_SET_BOSS_ANIMATION_UI_POS = 129;

    /// <summary>
    /// The u8 literal yields four bytes without a terminator in its length, and that length decides
    /// how much of the file's start is compared.
    /// </summary>
    public static ReadOnlySpan<byte> CinematicTag => "CINE"u8;
}
