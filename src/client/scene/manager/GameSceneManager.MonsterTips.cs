/*
 * Keeps a mark on the edge of a circle around the player for living enemy monsters that the camera
 * doesn't see. UpdateMonsterTip goes through the monsters, drops marks that are no longer needed,
 * takes a free node from sceneTipPanel for new ones, and then turns all marks towards their
 * monsters. m_dicMonsterTips holds one tip per monster code, and a tip keeps its node until
 * Release hides it again. RemoveMonsterTip and ReleaseMonsterTips therefore always pair removal
 * from the dictionary with Release.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Marks around the player that point at monsters outside the view.
public partial class GameSceneManager
{
    public const string MonsterTipVfxPath = "Prefabs/VFX/Dungeon/Fx_Dungeon_where", DefaultNodeName = "TipNode";
    private const float MarkScale = 120;

    public sealed class MonsterDirTip(Character monster, RectTransform node)
    {
        public Character monster { get; } = monster;
        public RectTransform monsterTip { get; } = node;
        public VFXBase? monsterTipVfx { get; private set; }

        internal void Init()
        {
            monsterTip.GameObject.SetActive(true);
            monsterTip.Name = monster.gameObject.OrNull()?.Name ?? DefaultNodeName;
            monsterTipVfx = VFXManager.Instance.Load(MonsterTipVfxPath, withRootPath: false);
            // Without the effect the tip stays registered with its node, and PointAt then only
            // moves the node.
            if (monsterTipVfx?.transform.OrNull() is not { } mark) return;
            KivoUtils.SetLayer(mark, LayerUtils.UI, recursive: true);
            mark.SetParent(monsterTip);
            mark.LocalPosition = Vector3.Zero;
            mark.LocalScale = Vector3.One * MarkScale;
            monsterTipVfx.Play(false);
        }

        internal void Release()
        {
            VFXManager.Instance.Remove(monsterTipVfx);
            monsterTipVfx = null;
            // The effect is given back first, so that this happens even when the node no longer
            // exists.
            if (monsterTip == null) return;
            monsterTip.GameObject.SetActive(false);
            monsterTip.Name = DefaultNodeName;
        }
    }

    private readonly Dictionary<ulong, MonsterDirTip> m_dicMonsterTips = [];

    private void UpdateMonsterTip(LocalPlayer player)
    {
        if (!_map.HasMonsterTip || CameraManager.Instance.mainCamera.OrNull() is not { } camera) return;
        foreach (var monster in monsters)
        {
            // A dead player fails this test for each monster, so all their marks go.
            if (player.IsDead() || monster.IsDead() || monster.IsInCamera(camera) || CharacterUtils.IsSameCamp(player, monster))
            {
                RemoveMonsterTip(monster.code);
                continue;
            }
            // A monster that already has a tip doesn't ask for another node. When no node is free,
            // it goes unmarked and is tried again on the next call.
            if (m_dicMonsterTips.ContainsKey(monster.code) || sceneTipPanel.OrNull()?.GetFreeTipNode() is not { } node)
                continue;
            m_dicMonsterTips[monster.code] = new MonsterDirTip(monster, node);
            m_dicMonsterTips[monster.code].Init();
        }
        if (m_dicMonsterTips.Count == 0) return;
        var middle = OnPanel(camera, player);
        foreach (var tip in m_dicMonsterTips.Values)
            PointAt(tip, middle, OnPanel(camera, tip.monster), m_monsterTipRadius);
    }

    private static Vector3 OnPanel(Camera camera, Character character)
    {
        var seen = camera.WorldToViewport(character.position);
        // Points behind the camera are projected mirrored at its middle.
        if (seen.z < 0) (seen.x, seen.y) = (1 - seen.x, 1 - seen.y);
        return KivoUtils.UIFixedPostion(camera.ViewportToScreen(seen)) * UIManager.Instance.WideScreenFactor;
    }

    private static void PointAt(MonsterDirTip tip, Vector3 middle, Vector3 monster, float radius)
    {
        // Only the direction counts, not the distance. With the middle at (0, 0), a monster at
        // (300, 400) and a radius of 100, the way is (0.6, 0.8), the node lands on (60, 80), and
        // the angle is about 53 degrees.
        var way = new Vector3(monster.x - middle.x, monster.y - middle.y, 0).Normalized;
        tip.monsterTip.AnchoredPosition = new Vector2(middle.x + way.x * radius, middle.y + way.y * radius);
        if (tip.monsterTipVfx?.transform.OrNull() is not { } mark) return;
        var angle = MathF.Atan2(way.y, way.x) * 180 / MathF.PI;
        mark.Rotation = Quaternion.AngleAxis(angle, Vector3.Forward) * Quaternion.AngleAxis(90, Vector3.Right);
    }

    private void RemoveMonsterTip(ulong code)
    {
        if (m_dicMonsterTips.Remove(code, out var tip)) tip.Release();
    }

    private void ReleaseMonsterTips()
    {
        foreach (var tip in m_dicMonsterTips.Values) tip.Release();
        m_dicMonsterTips.Clear();
    }
}
