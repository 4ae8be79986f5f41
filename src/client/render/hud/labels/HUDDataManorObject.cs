/*
 * Holds at most one HUDDataDungeon per machine and passes Refrash and Release on to them. An entry
 * owns its label, so it is released before it leaves the list.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>The names and bars of the map's machines.</summary>
public sealed class HUDDataManorObject
{
    private readonly List<HUDDataDungeon> mMFList = [];

    public bool HasHUD(Dungeon machine) => mMFList.Exists(entry => entry.Dungeon == machine);

    public void AddMFlagHUD(Dungeon machine)
    {
        if (HasHUD(machine) || HUDWarehouse.Instance.BorrowLabel(HUDSchemeManager.Instance.JudgeHostType(machine)) is not { } label)
            return;
        mMFList.Add(new(machine, label));
        // Fills and places the new label at once, so that it doesn't show a previous host's text
        // until the next Refrash.
        mMFList[^1].Refrash();
    }

    public void RemoveCFHUD(Dungeon machine)
    {
        var at = mMFList.FindIndex(entry => entry.Dungeon == machine);
        if (at < 0) return;
        mMFList[at].Release();
        mMFList.RemoveAt(at);
    }

    public void Refrash()
    {
        foreach (var entry in mMFList) entry.Refrash();
    }

    public void Release()
    {
        foreach (var entry in mMFList) entry.Release();
        mMFList.Clear();
    }
}
