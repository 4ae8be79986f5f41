using Common;
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>Positions of displays, and names of hosts.</summary>
public static class HUDTool
{
    /// <summary>Further away than any screen is wide.</summary>
    private const float OffScreen = 50_000;

    public static readonly Vector3 HUDImpossableLocation = new(90_000, 0, 0);

    /// <summary>The duration in seconds to which the numbers' curves are scaled.</summary>
    public static float GetCombatUIStayTime() => 1.5f;

    public static bool IsOnScreen(Vector3 location) => MathF.Abs(location.x) < OffScreen;

    /// <summary>The top of a character's head, in canvas units from the lower left.</summary>
    /// <param name="maxHeight">The maximum height; 0 for no limit.</param>
    public static Vector3 ComputeHeadLocationCha(Character? character, float maxHeight = 0) =>
        character == null || character.code == 0 || character.transform.OrNull() is not { GameObject.ActiveInHierarchy: true }
            ? HUDImpossableLocation
            : ComputeHUDLocationCore(character.position + CharacterUtils.GetHeadRelativePos(character, maxHeight));

    /// <summary>Names and bars have no place in a cinematic, a great skill or beside the player's pose at the end of a fight.</summary>
    public static bool HidesLabels => CameraManager.Instance.IsLent || HUDDataManager.Instance.hudSysState == eHUDSysState.ReforceCameraMode
        || HUDSys.SelfPlayer?.HasFlag(ECharacterFlag.FaceToCamera) == true;

    /// <summary>The same for what is no character.</summary>
    public static Vector3 ComputeHeadLocationEnt(Transform? node, float xOffset, float yOffset) =>
        node == null || HidesLabels ? HUDImpossableLocation : ComputeHUDLocationCore(node.LocalPosition + new Vector3(xOffset, yOffset, 0));

    /// <summary>The canvas position of a point in the world; far off the screen when the camera doesn't see it.</summary>
    public static Vector3 ComputeHUDLocationCore(Vector3 worldPosition)
    {
        var location = HUDDefine.HUD_Impossible_Position;
        var camera = HUDSys.MainCamera;
        var ui = HUDSys.UICamera;
        if (camera != null && ui != null)
        {
            var view = camera.WorldToViewport(worldPosition);
            if (view.x is >= 0 and <= 1 && view.y is >= 0 and <= 1 && view.z > camera.Near)
                location = KivoUtils.UIFixedPostion(ui.ViewportToScreen(view));
        }
        var manager = UIManager.Instance;
        return manager.IsFullScreen ? location * manager.ScreenAdjustor : location;
    }

    /// <summary>Empty for those without a name.</summary>
    public static string GetName(Character? character) => character switch
    {
        Player or Dungeon => character.Name ?? "",
        Pet => Text(GameDataManager.Instance.GetPetBaseData(character.dataId)?.Name),
        Monster monster => Text(monster.MonsterBaseData?.Name),
        Npc npc => Text(npc.NpcData?.name),
        _ => "",
    };

    /// <summary>The destination of a door. The gates of the storm city show the servers behind them.</summary>
    public static string GetDoorName(Character door) => GameSceneManager.Instance.GetStormTransferDoorName(door) is { Length: > 0 } servers
        ? servers : Text(Dungeon_TeleportData.Get(door.dataId)?.Namestring);

    /// <summary>Whether both are in the same guild. Also true for two players without one.</summary>
    public static bool IsTeam(ulong guild, ulong otherGuild) => guild == otherGuild;
    public static bool IsTeam(Character one, Character other) => IsTeam(one.GuildId, other.GuildId);
    public static bool IsTeam(Character one, ulong otherGuild) => IsTeam(one.GuildId, otherGuild);
    public static bool IsTeam(ulong guild, Character other) => IsTeam(guild, other.GuildId);

    /// <summary>On the guide map the numbers in the player's generated name are hidden.</summary>
    public static string DealPlayerNameInGuild(Character player, string name) =>
        GameSceneManager.Instance.IsGuideScene && player.IsLocalPlayer() ? string.Concat(name.Where(letter => letter is < '0' or > '9')) : name;

    private static string Text(string? key) => TextManager.Instance.GetStringByName(key);
}
