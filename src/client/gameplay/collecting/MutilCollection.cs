/*
 * Walks the local player to a shared collection point and asks the server to start collecting.
 * OnSelect starts the walk, and GoCollection runs on arrival. Set-up places the point from its
 * record before it starts the effects, and Destroy removes the second arrow before the base class
 * ends the rest. CollectFinish only shows texts for the awards in the banquet table.
 */
using Common;
using VeRazov;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace Mirad;

/// <summary>A point where several players collect at a time, such as a banquet's table. The server decides who still may.</summary>
public sealed class MutilCollection : CollectionPoint
{
    private const string HandVFXPath = "UI/HD/UI_shou1", HandVFXPathJieHun = ArrowVFXPath;
    private const int ItemAward = 1, CoinAward = 2, FirstCoin = 1000;
    private static readonly Vector3 s_arrowPlace = new(-1, 4, 0);

    private uint m_handEffect2;

    protected override int MaterialDepth => -1;

    protected override EntitySkin? LoadSkin(EntityInitInfo info)
    {
        var made = info is CharacterUtils.MutilCollectionInitInfo ? LoadOwnSkin(info) : null;
        made?.DirtyAll(false);
        return made;
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        if (baseInfo is not CharacterUtils.MutilCollectionInitInfo record) return;
        base.InitRelatedAttributes(record);
        // Comes before the effects because the second arrow gets world coordinates computed from
        // the transform.
        UpdateAttributes(record);
        PlayIdleEffect();
        if (PlayerIsNewcomer) m_handEffect = PlayEffect(HandVFXPath, bind: true);
        LoadHandVFXJieHun();
    }

    public void UpdateAttributes(CharacterUtils.MutilCollectionInitInfo initInfo)
    {
        SetBaseProp(CharacterBaseAttribute.Career, (uint)initInfo.m_dataId);
        NetCmdUtils.InitStartPose(this, initInfo.m_x, initInfo.m_z);
        ResetDirection(initInfo.m_rotw * Numbers.DegreesToRadians);
    }

    private void LoadHandVFXJieHun()
    {
        // Play below overwrites the handle, so an arrow still running would be lost.
        CliearHandEffect2Vfx();
        // With no player or no setting for this map the comparison is false, and no arrow appears.
        if (Scene.localPlayer?.Level >= HintLevel("Battlefield_Teach3"))
            m_handEffect2 = VFXManager.Instance.Play(HandVFXPathJieHun, transform!.TransformPoint(s_arrowPlace), VFXHelper.GetVFXLayer(this));
    }

    public void CliearHandEffect2Vfx() => RemoveEffect(ref m_handEffect2);

    protected override void Destroy()
    {
        CliearHandEffect2Vfx();
        base.Destroy();
    }

    public override void OnSelect(bool set)
    {
        // With a Col_Range of 3 the player is sent to a place 2 from the point, and GoCollection
        // runs if it stops within 3 of that place.
        if (IsRefused || CollectionCfg is not { Col_Range: var range } || Scene.localPlayer is not { } player) return;
        Call(player, Towards(player, range - 1), range, GoCollection);
    }

    private void GoCollection(LocalPlayer local)
    {
        TurnToPoint(local);
        AskServer(local);
    }

    /// <summary>Shows what the player got from the banquet.</summary>
    public void CollectFinish()
    {
        foreach (var key in LoveBanquetData.Keys() ?? [])
        {
            if (LoveBanquetData.Get(key) is not { } banquet || banquet.Col_Id != dataId) continue;
            // Awards with fewer than three numbers are skipped; the quality of -1 makes
            // ShowItemText use the item's own.
            foreach (var award in banquet.Award ?? [])
                if (award is [var kind, var id, var count, ..])
                    DropManager.Instance.ShowItemText((uint)ItemOf(kind, id), (uint)count, -1);
        }

        // A coin award with id 1 becomes 1001, the gold id, for which ShowItemText shows nothing.
        static int ItemOf(int kind, int id) => kind switch { ItemAward => id, CoinAward => id + FirstCoin, _ => 0 };
    }
}
