using Common;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Limits how many other players in a crowd are shown with their models, and prefers the ones most relevant to the player. They are chosen
/// twice a second among those in a box in front of the player.
/// </summary>
internal sealed class DisplayBudget
{
    private const float m_refreshConfig = 0.5f;
    // Metres on the ground.
    private const float BoxWidth = 35, BoxDepth = 25, m_centerInOff = 6.7f;

    private static readonly string?[] s_weightKeys =
    [
        null, "PlayerWeightHVIP", "PlayerWeightLVIP", "PlayerWeightAttackMe", "PlayerWeightKillMe", "PlayerWeightGuild", "PlayerWeightTeam",
        "PlayerWeightCollection", "PlayerWeightTransform", "PlayerWeightCP", "PlayerWeightActor", "PlayerWeightMarry", null,
    ];

    // Created on first use, because the tables aren't loaded yet when the scene manager is created.
    private readonly Lazy<List<CharacterWeightData>> m_weightContainer = new(InitWeightList);
    private readonly CarrierDisplay _carriers;

    private Math2d.Obb m_centerObb;
    // Zero until computed from the camera.
    private Vector2 m_centerDirOffset;
    private float m_centerOffSet;
    private float m_refreshTime;

    public DisplayBudget() => _carriers = new(this);

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>The groups, the weightiest first; made-up players come after real ones of the same weight.</summary>
    private static List<CharacterWeightData> InitWeightList() =>
    [
        .. Enumerable.Range(0, CharacterWeightData.TypeCount).Select(type => new CharacterWeightData(type, WeightOf(type)))
            .OrderByDescending(group => group.Weight).ThenBy(group => group.Type == CharacterWeightData.Actor),
    ];

    private static int WeightOf(int type) => s_weightKeys[type] is { } key ? globalSetupData.Get(key)?.Param ?? 1 : 1;

    /// <summary>In some places everybody is shown.</summary>
    public static bool IsCalculatePlayerLOD() => Scene.currentMapAI switch
    {
        EMapAI.MainCity or EMapAI.GuildCamp or EMapAI.TripleHouse => true,
        EMapAI.Arena3v3 or EMapAI.LoverFight => false,
        _ => CombatUtils.IsMutilMap(),
    };

    public void Update(float dt)
    {
        if (UIManager.Instance.HasHideCharactersSceneOpen || !IsCalculatePlayerLOD()) return;
        UpdateCenterPosition();
        if (m_refreshTime < m_refreshConfig)
        {
            m_refreshTime += dt;
            return;
        }
        RefreshDisplay();
        _carriers.RefreshCarrierDisplay();
        m_refreshTime = 0;
    }

    /// <summary>Recomputes the direction and the size of the box.</summary>
    public void ResetBox() => m_centerDirOffset = Vector2.Zero;

    private void UpdateCenterPosition()
    {
        if (Scene.localPlayer is not { } player) return;
        if (m_centerDirOffset == Vector2.Zero) MakeBox();
        m_centerObb.center = player.position2d + m_centerDirOffset * (m_centerInOff + m_centerOffSet);
    }

    private void MakeBox()
    {
        var forward = CameraManager.Instance.mainCamera.OrNull()?.Transform.Forward ?? Vector3.Forward;
        m_centerDirOffset = new Vector2(forward.x, forward.z).Normalized;
        float scale = 1;
        m_centerOffSet = 0;
        foreach (var entry in globalSetupTextData.Get("MapAI_Show_Scale")?.Param2 ?? [])
            if (entry is [var map, var size, var ahead] && map == (int)Scene.currentMapAI)
                (scale, m_centerOffSet) = (size / 10000f, ahead);
        m_centerObb = new(m_centerObb.center, m_centerDirOffset, BoxWidth * scale, BoxDepth * scale);
    }

    /// <summary>Does the character stand in the box?</summary>
    public bool CalcDisToCenter(Character character) =>
        Math2d.CollisionTest(m_centerObb, character.position2d) && character is not RobotPlayer { IsInHideArea: true };

    /// <summary>Distributes the budget among the groups by their weight.</summary>
    public void RefreshDisplay()
    {
        int totalAllWeight = GetTotalWeight(), displayAllCount = GameSettingManager.Instance.MaxRealRemotePlayerNum;
        foreach (var group in m_weightContainer.Value)
            group.CalculateDisplayCount(ref displayAllCount, ref totalAllWeight);
    }

    private int GetTotalWeight()
    {
        var weight = 0;
        foreach (var group in m_weightContainer.Value) weight += group.CalculateTotalWeight(this);
        return weight;
    }

    /// <summary>The level of detail for a player who has just appeared, until the next regular update.</summary>
    public ModelLODLevel LevelOfNewcomer(Player player)
    {
        var isSpecial = player.IsCreateCharacter() || CharacterWeightData.IsOfCouple(player)
            || DatingActionManager.Instance.GetPlayerRelationship(player.code) > 0;
        return !IsCalculatePlayerLOD() || isSpecial || CalcCharacterLOD(player) ? ModelLODLevel.Default : ModelLODLevel.Hide;
    }

    /// <summary>Adds a player to the first group that accepts it.</summary>
    /// <returns>Whether it can be shown now.</returns>
    private bool CalcCharacterLOD(Player player)
    {
        Remove(player);
        foreach (var group in m_weightContainer.Value)
        {
            if (!group.CheckAdd(player)) continue;
            group.Sort();
            break;
        }
        return CalcDisToCenter(player) && GetRealRemoteCharacterNum() < GameSettingManager.Instance.MaxRealRemotePlayerNum;
    }

    private int GetRealRemoteCharacterNum()
    {
        var count = 0;
        foreach (var group in m_weightContainer.Value) count += group.DisplayCount;
        return count;
    }

    /// <summary>A player's importance has changed, so it may belong to another group.</summary>
    public void PlaceAgain(Character character)
    {
        if (IsCalculatePlayerLOD() && character.IsRemotePlayer() && Remove(character))
            CalcCharacterLOD((Player)character);
    }

    public bool Remove(Character character) => character is Player player && GetWeightData(player)?.Remove(player) == true;

    private CharacterWeightData? GetWeightData(Player player)
    {
        foreach (var group in m_weightContainer.Value)
            if (group.IsContains(player)) return group;
        return null;
    }

    /// <summary>Reconsiders a hidden player, in the group of its current activity.</summary>
    public void Move(Player? player, int type)
    {
        if (player == null || player.IsDead() || player.IsLocalPlayer() || player.RenderSelfLOD == ModelLODLevel.Default)
            return;
        Remove(player);
        m_weightContainer.Value.Find(group => group.Type == type)?.Add(player);
        RefreshDisplay();
    }

    /// <summary>Hidden players that the client doesn't need, the least important first.</summary>
    public List<ulong> Dispensable(int count)
    {
        var codes = new List<ulong>();
        for (var i = m_weightContainer.Value.Count - 1; i >= 0; i--)
        {
            var players = m_weightContainer.Value[i].Players;
            for (var j = players.Count - 1; j >= 0 && codes.Count < count; j--)
            {
                var player = players[j];
                if (player.HasFlag(ECharacterFlag.Active) && player.RenderSelfLOD != ModelLODLevel.Default
                    && !MarryCruiseManager.Instance.IsMarryCharacter(player.code))
                    codes.Add(player.code);
            }
        }
        return codes;
    }

    public void Clear()
    {
        foreach (var group in m_weightContainer.Value) group.Reset();
    }
}
