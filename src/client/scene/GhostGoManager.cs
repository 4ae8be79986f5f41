using System.Globalization;
using Common;
using MapElement;
using ZuzOzidi;

namespace Mirad;

/// <summary>The positions where towers can be built. The rules of that game are in the scripts; this class reports the player's position.</summary>
public sealed class GhostGoManager : Singleton<GhostGoManager>
{
    private const int Towers = 18, FirstTower = 1;

    private static readonly Vector3 s_overTower = new(0, 3, 0);

    private readonly uint[] upLevelVfxIDList = new uint[Towers];
    private uint vfxID, guidVfxID;

    private static LuaScriptManager? Scripts() => LuaScriptManager.Instance.OrNull();

    /// <summary>The position of a tower; the origin if the map doesn't have it.</summary>
    public static Vector3 GetTowerTransform(int index)
    {
        var number = index.ToString(CultureInfo.InvariantCulture);
        foreach (var element in GameSceneManager.Instance.MapObjects)
            if (element is Trigger { m_inArgs: [var first, ..] } area && area.GetElementType() == ESceneElementType.Trigger && first == number)
                return area.Transform.Position;
        return Vector3.Zero;
    }

    public void OnEnterBuildArea(int index)
    {
        var place = GetTowerTransform(index);
        Scripts()?.CallPushWithVoid("DemonicHuntingManager.OnEnterBuildArea", index, place);
        ShowCirVFX(true, place);
        RemoveGuidVfx();
    }

    public void OnOutBuildArea()
    {
        Scripts()?.CallPushWithVoid("DemonicHuntingManager.OnOutBUildArea");
        ShowCirVFX(false, Vector3.Zero);
    }

    public void OnMonsterSelect(ulong id) => Scripts()?.CallPushWithVoid("DemonicHuntingManager.OnMonsterSelect", id);

    /// <summary>Shows the ring around the tower position on which the player stands. There is only one.</summary>
    public void ShowCirVFX(bool IsShow, Vector3 pos)
    {
        Remove(ref vfxID);
        if (IsShow) vfxID = VFXManager.Instance.Play("Dungeon/Fx_Dungeon_longshenfangxiang", pos);
    }

    /// <summary>Shows new players where to build first.</summary>
    public void ShowGuidVfx()
    {
        RemoveGuidVfx();
        guidVfxID = VFXManager.Instance.Play("Scenes/Fx_Scene_guangquanda", GetTowerTransform(FirstTower));
    }

    public void RemoveGuidVfx() => Remove(ref guidVfxID);

    /// <summary>Shows the sign over a tower that can be upgraded.</summary>
    public void ShowUpLevelVfx(int index, bool IsShow)
    {
        if (index is < 0 or >= Towers) return;
        ref var sign = ref upLevelVfxIDList[index];
        if (!IsShow) Remove(ref sign);
        // The effect of an earlier game was removed with its map.
        else if (!VFXManager.Instance.Contains(sign)) sign = VFXManager.Instance.Play("UI/Fx_UI_tashengji", GetTowerTransform(index) + s_overTower);
    }

    private static void Remove(ref uint effect)
    {
        if (effect != 0) VFXManager.Instance.Remove(effect);
        effect = 0;
    }
}
