/*
 * Keeps the labels of dropped items, machines, statues and doors, one class for each. All go the
 * same way: adding borrows a HUDObject through HUDLabels and lists it with its host, Refrash moves
 * it to the host, and removal or Release repays it to HUDWarehouse and drops the entry. Repaying
 * and dropping belong together, as the warehouse may lend a repaid label to another host at once.
 * HUDWarehouse.Clear() takes lent labels apart too, so the lists need a Release before the next
 * Refrash.
 */
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace HUD.NHUD;

/// <summary>The names of dropped things.</summary>
public sealed class HUDDataItems
{
    private const float mOffset = 1, Size = 0.7f;

    private readonly List<(Transform Node, HUDObject Label)> _labels = [];

    public void AddHUDItem(Transform node, int item, int count, int fateLevel)
    {
        // Tested before borrowing, so that an unknown item or a node that already has a label
        // takes nothing from the warehouse.
        if (ItemData.Get(item) is not { } row || _labels.Exists(label => label.Node == node)) return;
        if (HUDLabels.Borrow(eHUDHostType.Item) is not { } label) return;
        _labels.Add((node, label));
        var name = TextManager.Instance.GetStringByName(row.Name);
        HUDStringColor.GetDropItemFatelevelColor(fateLevel, out var top, out var bottom);
        // The count is only written from 2 on: 3 gives the name with x3 after it, 1 the bare name.
        label.SetStringWithGradientColorAndScale(count > 1 ? $"{name}x{count}" : name, top, bottom, eHUDElementType.Name, Size);
    }

    // By reference: the item under the label may be destroyed already.
    public void RemoveHUDItem(Transform? node) => Remove(label => ReferenceEquals(label.Node, node));

    public void Refrash()
    {
        // Labels whose node was destroyed without a call of RemoveHUDItem go first, as the loop
        // below needs living nodes.
        Remove(label => label.Node == null);
        foreach (var (node, label) in _labels) label.SetLocation(HUDTool.ComputeHeadLocationEnt(node, 0, mOffset));
    }

    public void Release() => Remove(_ => true);

    private void Remove(Predicate<(Transform Node, HUDObject Label)> which)
    {
        // Backwards, since RemoveAt moves the later entries down; a forward loop would skip the
        // one after each removal.
        for (var i = _labels.Count - 1; i >= 0; i--)
        {
            if (!which(_labels[i])) continue;
            HUDWarehouse.Instance.RepayHUDObject(_labels[i].Label);
            _labels.RemoveAt(i);
        }
    }
}

/// <summary>The names and bars of the map's machines.</summary>
public sealed class HUDDataManorObject
{
    private readonly List<(Dungeon Machine, HUDObject Label)> mMFList = [];

    public bool HasHUD(Dungeon machine) => mMFList.Exists(entry => entry.Machine == machine);

    public void AddMFlagHUD(Dungeon machine)
    {
        // A machine whose kind shows nothing gets no label and is not listed, so HasHUD stays
        // false and a later call tries again.
        if (!HasHUD(machine) && HUDLabels.Borrow(HUDSchemeManager.Instance.JudgeHostType(machine)) is { } label) mMFList.Add((machine, label));
    }

    public void RemoveCFHUD(Dungeon machine)
    {
        var at = mMFList.FindIndex(entry => entry.Machine == machine);
        if (at < 0) return;
        HUDWarehouse.Instance.RepayHUDObject(mMFList[at].Label);
        mMFList.RemoveAt(at);
    }

    public void Refrash()
    {
        foreach (var (machine, label) in mMFList)
        {
            label.SetString(machine.HUDExtInfo, Color.White, eHUDElementType.Title);
            label.SetString(machine.Name, Color.White, eHUDElementType.Name);
            // HUDObject gives the value to the first unit that takes either element, so this
            // serves schemes with HP as well as LHP.
            label.SetFloat(HUDBarData.Of(machine.BattleHp, machine.MaxHP).value, eHUDElementType.HP | eHUDElementType.LHP);
            // Last, because SetLocation passes over hidden units, and the calls above may have
            // just shown some.
            label.SetLocation(HUDTool.ComputeHeadLocationCha(machine));
        }
    }

    public void Release()
    {
        foreach (var (_, label) in mMFList) HUDWarehouse.Instance.RepayHUDObject(label);
        mMFList.Clear();
    }
}

/// <summary>The names of statues.</summary>
public sealed class HUDDataObjectInstance
{
    /// <summary>
    /// The entity is looked up once, when the statue is added; if there is none then, it stays
    /// null.
    /// </summary>
    private readonly record struct HUDObjectData(ulong Code, Entity? entity, float heightOffset, HUDObject hudObject);

    private readonly List<HUDObjectData> mObjectInstanceHUDlist = [];

    public void AddHUDObjectInstance(ulong code, string name, string guild, uint guildTitle, uint title, float heightOffset)
    {
        if (IsExist(code) || HUDLabels.Borrow(eHUDHostType.ObjectInstance) is not { } label) return;
        mObjectInstanceHUDlist.Add(new(code, GameSceneManager.Instance.FindEntity(code), heightOffset, label));
        label.SetString(HUDHelper.GetGuildName(guild, guildTitle), GameColorDefine.SelfGuildName, eHUDElementType.Faction);
        label.SetString(name, GameColorDefine.SelfName, eHUDElementType.Name);
        var sprite = HUDResManager.GetAhiTitleSpriteById(title, out var effect, out var text, out var outline);
        label.SetSpriteWithMaterialParam(sprite, effect, eHUDElementType.AchiTitle, text, outline);
        // Needs the entry in the list already; it puts the new name in place at once instead of
        // waiting for the next Refrash.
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

/// <summary>Where the doors of the map lead.</summary>
public sealed class HUDDataTrigger
{
    private readonly List<(Character Door, float Height, HUDObject Label)> _labels = [];

    public void InitData()
    {
        // Makes a second call start afresh rather than label the same doors twice.
        Release();
        if (GameSceneManager.Instance.GetCharacterWithType((int)CharacterType.TransferDoor) is not { } doors) return;
        foreach (var door in doors)
        {
            if (Dungeon_TeleportData.Get((int)door.dataId) is not { ShowName: 1 } row) continue;
            if (HUDLabels.Borrow(HUDSchemeManager.Instance.JudgeHostType(door)) is not { } label) continue;
            label.SetString(HUDTool.GetName(door), Color.White, eHUDElementType.Name);
            _labels.Add((door, row.NamePositionY, label));
        }
    }

    public void Refrash()
    {
        foreach (var (door, height, label) in _labels) label.SetLocation(HUDTool.ComputeHeadLocationEnt(door.transform, 0, height));
    }

    public void Release()
    {
        foreach (var (_, _, label) in _labels) HUDWarehouse.Instance.RepayHUDObject(label);
        _labels.Clear();
    }
}

file static class HUDLabels
{
    public static HUDObject? Borrow(eHUDHostType mask)
    {
        var label = HUDWarehouse.Instance.BorrowHUDObject(mask, HUDSchemeManager.Instance.GetHUDScheme(mask));
        // RepayHUDObject made the display invisible, so one that is lent again has to be switched
        // on; for bars this also starts them anew.
        label?.SetVisible(true);
        return label;
    }
}
