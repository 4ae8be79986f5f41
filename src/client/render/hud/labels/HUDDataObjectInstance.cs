/*
 * Labels statues, which are identified by their code. AddHUDObjectInstance borrows a label and
 * writes guild, name and title once; afterwards Refrash only moves it. The label stays borrowed
 * until RemoveHUDObjectInstance or Release returns it.
 */
using Mirad;
using ZuzOzidi;

namespace HUD.NHUD;

/// <summary>The names of statues.</summary>
public sealed class HUDDataObjectInstance
{
    private readonly record struct HUDObjectData(ulong Code, Entity? entity, float heightOffset, HUDObject hudObject);

    private readonly List<HUDObjectData> mObjectInstanceHUDlist = [];

    public void AddHUDObjectInstance(ulong code, string name, string guild, uint guildTitle, uint title, float heightOffset)
    {
        // A known code keeps its present texts; to change them, the statue has to be removed and
        // added again.
        if (IsExist(code) || HUDWarehouse.Instance.BorrowLabel(eHUDHostType.ObjectInstance) is not { } label) return;
        // The entity is looked up only here. If it isn't found now, the entry keeps null, and
        // Refrash goes on computing the location without a transform.
        mObjectInstanceHUDlist.Add(new(code, GameSceneManager.Instance.FindEntity(code), heightOffset, label));
        label.SetString(HUDHelper.GetGuildName(guild, guildTitle), GameColorDefine.SelfGuildName, eHUDElementType.Faction);
        label.SetString(name, GameColorDefine.SelfName, eHUDElementType.Name);
        var sprite = HUDResManager.GetAhiTitleSpriteById(title, out var effect, out var text, out var outline);
        label.SetSpriteWithMaterialParam(sprite, effect, eHUDElementType.AchiTitle, text, outline);
        // Places the new label in the same call; the other statues are moved along with it.
        Refrash();
    }

    public void RemoveHUDObjectInstance(ulong code)
    {
        var at = mObjectInstanceHUDlist.FindIndex(statue => statue.Code == code);
        if (at < 0) return;
        HUDWarehouse.Instance.RepayHUDObject(mObjectInstanceHUDlist[at].hudObject);
        mObjectInstanceHUDlist.RemoveAt(at);
    }

    public bool IsExist(ulong code) => mObjectInstanceHUDlist.Exists(statue => statue.Code == code);

    public void Refrash()
    {
        foreach (var statue in mObjectInstanceHUDlist)
            statue.hudObject.SetLocation(HUDTool.ComputeHeadLocationEnt(statue.entity?.transform, 0, statue.heightOffset));
    }

    public void Release()
    {
        foreach (var statue in mObjectInstanceHUDlist) HUDWarehouse.Instance.RepayHUDObject(statue.hudObject);
        mObjectInstanceHUDlist.Clear();
    }
}
