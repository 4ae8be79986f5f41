/*
 * Guides the player with a fixed pool of arrows that are moved every frame instead of being
 * created anew. PreHanleSceneTip reads the map's settings and fills the pool; UpdateSceneTip then
 * lays the arrows along the way points or, in the manor, along a path to the flag set by the
 * server. Both ways go through SetDirectionTip, which counts the arrows used, and UpdateSceneTip
 * hides the rest. Flag, path and switches belong to the map in _map, while the arrows stay until
 * ReleaseSceneTip.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using MapElement;
using Network.Messages;
using UniCinematic;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Shows the player the way to the fight: arrows on the ground, and marks at the edge of the screen for monsters outside the view.
public partial class GameSceneManager
{
    public const float DefaultMoveDirectionDistance = 2;
    public const int DefaultMoveDirectionTipCount = 10;
    public const string DirectionTipVfxPath = "Prefabs/VFX/Dungeon/Fx_Scene_Dungeon_way";
    public const string DefaultMoveDirectionVfxNodeName = "MoveDirectionVfxs";

    // How long a path to the flag stays valid, in seconds.
    private const float SecondsOfPath = 1;
    private const float DrawnAlways = 8;

    private sealed partial class OfMap
    {
        public bool ShowsWay = true, HasDirectionTip, HasMonsterTip, HasBattleTip;
        public Vector3 Flag;
        public List<Vector2>? PathToFlag;
        public float NextPathIn;
    }

    private GameObject? m_moveDirectionVfxsObj;
    private readonly List<VFXBase> m_listMoveDirectionVfx = [];
    // Distance at which the flag counts as reached, in metres, and distance on the screen between the player and a monster's mark.
    private float m_searchDistance = -1, m_monsterTipRadius = -1;
    private SceneTipPanel? m_sceneTipPanel;

    public GameObject? moveDirectionVfxsObj => m_moveDirectionVfxsObj;
    /// <summary>
    /// Looks the panel up again whenever the stored one is gone, so the result can still be null
    /// and callers have to check it.
    /// </summary>
    public SceneTipPanel? sceneTipPanel => m_sceneTipPanel = m_sceneTipPanel.OrNull() ?? SinglePanelManger.Instance.sceneTipPanel.OrNull();

    private static void PreloadSceneTips()
    {
        VFXManager.Instance.PreloadPrefab(DirectionTipVfxPath, false, false, true, 2);
        VFXManager.Instance.PreloadPrefab(MonsterTipVfxPath, false, false, true, 2);
        VFXManager.Instance.PreloadPrefab(BattleBossTipVfxPath, true, false, true, 2);
    }

    private void PreHanleSceneTip(bool enable)
    {
        sceneTipPanel.OrNull()?.Init();
        // A negative value means not read yet, so the setup table is asked once; without an entry
        // the distance is 1.
        if (m_searchDistance < 0) m_searchDistance = globalSetupData.Get("LD_jiantou_half")?.Param ?? 1;
        if (m_monsterTipRadius < 0) m_monsterTipRadius = globalSetupData.Get("MonsterTipRadiusPixel")?.Param ?? 0;
        if (enable && m_mapSettingData is { } map)
        {
            // The manor gets arrows whatever its settings say, since they have to lead to the
            // flag.
            _map.HasDirectionTip = map.DirectionTip >= 1 || m_currentMapAI == EMapAI.Manor;
            _map.HasMonsterTip = map.MonsterTip > 0;
            _map.HasBattleTip = map.BossTriggerTip > 0;
        }
        if (_map.HasDirectionTip) LoadArrows();
        if (_map.HasBattleTip) sceneTipPanel.OrNull()?.battleTip.GameObject.SetActive(true);
        EnableSceneTip(enable);
    }

    private void LoadArrows()
    {
        // Kept in a field, because GameObject.Find doesn't return inactive objects.
        m_moveDirectionVfxsObj = m_moveDirectionVfxsObj.OrNull() ?? new GameObject(DefaultMoveDirectionVfxNodeName);
        // This parent is created by InitlaizeSceneRoot, so the map objects have to be loaded
        // before the arrows.
        m_moveDirectionVfxsObj.Transform.SetParent(m_sceneDynamicVFXEffects);
        // Only tops the pool up to ten, so arrows from an earlier call are reused.
        while (m_listMoveDirectionVfx.Count < DefaultMoveDirectionTipCount)
        {
            // A failed load ends the filling with the arrows made so far. That is why the loops
            // below compare with the list's count and not with the constant.
            if (VFXManager.Instance.Load(DirectionTipVfxPath, withRootPath: false) is not { transform: { } arrow } effect)
                return;
            SetBlendZAlwaysShader(arrow.GameObject.GetAllInChildren<Renderer>(true));
            arrow.SetParent(m_moveDirectionVfxsObj.Transform);
            effect.Play(false);
            m_listMoveDirectionVfx.Add(effect);
        }
    }

    /// <summary>Draws them on top of everything else.</summary>
    public static void SetBlendZAlwaysShader(Renderer[]? renderers)
    {
        foreach (var renderer in renderers ?? [])
        {
            if (renderer == null || !renderer.Enabled || renderer.SharedMaterial.OrNull() is not { } material) continue;
            // This changes the shared material, so it affects everything drawn with that material.
            material.Set("_ZTest", DrawnAlways);
            material.RenderQueue = RenderQuequeConfig.SceneDirectionVFX;
        }
    }

    private void UpdateSceneTip(float dt)
    {
        // In the guild's camp and the main city the marks for monsters aren't updated either.
        if (localPlayer is not { } player || m_currentMapAI is EMapAI.GuildCamp or EMapAI.MainCity) return;
        if (_map.HasDirectionTip && m_moveDirectionVfxsObj != null)
        {
            var shown = m_currentMapAI == EMapAI.Manor ? ShowWayToFlag(player, dt) : ShowWayOn(player);
            KivoUtils.SetActiveSelf(m_moveDirectionVfxsObj, shown > 0);
            // Hides arrows left over from a longer way in an earlier frame. With 4 shown out of
            // 10, these are arrows 4 to 9.
            for (var i = shown; i < m_listMoveDirectionVfx.Count; i++)
                KivoUtils.SetActiveSelf(m_listMoveDirectionVfx[i].transform, false);
        }
        UpdateMonsterTip(player);
    }

    /// <summary>Places arrows along the map's way points.</summary>
    /// <returns>How many were laid.</returns>
    private int ShowWayOn(LocalPlayer player)
    {
        var count = 0;
        if (!_map.ShowsWay || GetDirectionVfxTipStartWaypoint() is not { } start) return 0;
        var current = player.position;
        // The nearest point is the goal only if none follows it. Otherwise the arrows lead
        // straight to its successor, so that they don't send the player back to a point already
        // passed.
        if (After(start) is not { } next)
        {
            SetDirectionTip(current, FuncExtend.GetTerrainPosition(start.pos), ref count);
            return count;
        }
        for (var point = next; point != null && count < m_listMoveDirectionVfx.Count; point = After(point))
        {
            var end = FuncExtend.GetTerrainPosition(point.pos);
            SetDirectionTip(current, end, ref count);
            current = end;
        }
        return count;
    }

    /// <summary>
    /// Follows only neighbours with a higher number, so the way runs in one direction: point 3 with
    /// neighbours 2 and 4 leads to 4. Null ends the way.
    /// </summary>
    private WayPointNode? After(WayPointNode point)
    {
        foreach (var next in point.neighbors)
            if (next > point.index && next > 0) return FindWayPointById(next);
        return null;
    }

    /// <summary>Where the player has to continue; null while there is something to do here.</summary>
    public WayPointNode? GetDirectionVfxTipStartWaypoint()
    {
        // A looping cinematic doesn't hold the arrows back, but any other one does while it plays,
        // as does a living enemy.
        var cinematic = _map.CutScene == ECutSceneType.Cinematic && !CinematicManager.Instance.IsCurrentCinematicLoop();
        return localPlayer is { } player && !cinematic && IsOnlyCommonCampMonster() ? FindNearestWayPointDoNotStart(player.position) : null;
    }

    /// <summary>Is no enemy left?</summary>
    public bool IsOnlyCommonCampMonster()
    {
        foreach (var monster in monsters)
            if (monster.BattleHp > 0 && !CharacterUtils.IsSameCamp(localPlayer, monster)) return false;
        return true;
    }

    private int ShowWayToFlag(LocalPlayer player, float dt)
    {
        // The zero vector stands for no flag.
        if (_map.Flag == Vector3.Zero) return 0;
        if (Vector3.Distance(player.position, _map.Flag) <= m_searchDistance)
        {
            SetFlag(Vector3.Zero);
            return 0;
        }
        // The path is searched again once a second, because the player moves on while it is in
        // use; between searches the stored one serves.
        _map.NextPathIn -= dt;
        if (_map.PathToFlag == null || _map.NextPathIn <= 0)
        {
            ForgetPath();
            player.SearchPath(_map.Flag, 0, true, out _map.PathToFlag);
            _map.NextPathIn = SecondsOfPath;
        }
        var count = 0;
        var current = player.position;
        // Starts at 1, since the player's own position takes the place of the path's first point.
        // Without a path the comparison is false and no arrow is laid.
        for (var i = 1; i < _map.PathToFlag?.Count && count < m_listMoveDirectionVfx.Count; i++)
        {
            var end = FuncExtend.GetTerrainPosition(_map.PathToFlag[i]);
            SetDirectionTip(current, end, ref count);
            current = end;
        }
        return count;
    }

    private void ForgetPath()
    {
        // The list goes back to the pool, so it mustn't be used afterwards. This has to happen
        // before a new path is stored in the field.
        if (_map.PathToFlag != null) Path2dPool.sharedInstance.Free(ref _map.PathToFlag);
        _map.PathToFlag = null;
    }

    private void SetFlag(Vector3 place)
    {
        _map.Flag = place;
        // With no time left and no path, the next update searches at once instead of following the
        // way to the old flag.
        _map.NextPathIn = 0;
        ForgetPath();
    }

    private void PlaceFlag(float x, float z)
    {
        // A blocked place leaves the earlier flag as it was. Without a navigator, every place is
        // accepted.
        if (m_navigator?.IsBlocked(x, z, true) != true) SetFlag(FuncExtend.GetTerrainPosition(new Vector2(x, z)));
    }

    private void BindTips()
    {
        Bind<GS2U_sendManorFlagSet>(OnNetMessage);
        Bind<GS2U_setManorFlagResult>(OnNetMessage);
        Bind<GS2U_cancelManorFlagResult>(OnNetMessage);
    }

    private void OnNetMessage(GS2U_sendManorFlagSet msg) => PlaceFlag(msg.m_posx, msg.m_posy);
    /// <summary>
    /// The message's y is the map's z; the height comes from the terrain.
    /// </summary>
    private void OnNetMessage(GS2U_setManorFlagResult msg) => OnSuccess(msg.m_result, () => PlaceFlag(msg.m_posx, msg.m_posy));
    private void OnNetMessage(GS2U_cancelManorFlagResult msg) => SetFlag(Vector3.Zero);

    /// <summary>Places arrows from one point towards the next, up to the first blocked cell.</summary>
    /// <param name="count">The number of arrows already placed.</param>
    private void SetDirectionTip(Vector3 current, Vector3 next, ref int count)
    {
        var direction = (next - current).Normalized;
        if (IsBlocked(current)) return;
        // Compares squares, which saves a root. For a point 5 metres away, arrow 0 is placed at 0
        // and hidden, arrow 1 at 2; at 4 only 1 metre is left, so the loop ends with a count of 2.
        while (count < m_listMoveDirectionVfx.Count && (next - current).LengthSquared > DefaultMoveDirectionDistance * DefaultMoveDirectionDistance)
        {
            var arrow = m_listMoveDirectionVfx[count].transform;
            if (arrow != null)
            {
                arrow.Position = current;
                arrow.Forward = direction;
                // The first arrow would be under the player.
                KivoUtils.SetActiveSelf(arrow, count > 0);
            }
            current += direction * DefaultMoveDirectionDistance;
            // Stops before a blocked cell, so that no arrow points into a wall.
            if (IsBlocked(current)) return;
            count++;
        }
    }

    public void CloseSceneTip()
    {
        // Without this, the next update would lay the arrows along the way points again.
        _map.ShowsWay = false;
        KivoUtils.SetActiveSelf(m_moveDirectionVfxsObj, false);
        EnableSceneTip(false);
    }

    public void EnableSceneTip(bool enable)
    {
        if (enable) sceneTipPanel.OrNull()?.ShowUIScene();
        else sceneTipPanel.OrNull()?.HideUIScene();
    }

    private void ReleaseSceneTip()
    {
        foreach (var arrow in m_listMoveDirectionVfx) VFXManager.Instance.RemoveImmediate(arrow.id);
        // Emptied so that the next LoadArrows fills the pool with new effects instead of keeping
        // removed ones.
        m_listMoveDirectionVfx.Clear();
        ReleaseBossTip();
        ReleaseMonsterTips();
        ForgetPath();
    }
}
