/*
 * Remembers the player's selections as entity codes and looks them up in the scene at each read,
 * so no entity is held here. The displayed selection is dropped when a periodic check finds it too
 * far from the player, or when RoleDisapear or OnCharacterDead names its code. The auto-miss
 * target is stored separately and none of these checks touch it.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The player's selection. The code of an object that is gone is returned as 0.</summary>
public sealed partial class PlayerControlManager
{
    private ulong m_curSelectedCode;
    private int m_selectionCount;
    private ulong m_displaySelectCode;
    private uint m_autoMissTargetCode;

    public int selectionCount => m_selectionCount;

    public ulong curSelectedCode => curSelected?.code ?? 0;
    public Entity? curSelected => Find(ref m_curSelectedCode);

    /// <summary>The selected object whose health bar is shown.</summary>
    public ulong displaySelectCode
    {
        get => displaySelected?.code ?? 0;
        set => m_displaySelectCode = value;
    }

    public Entity? displaySelected => Find(ref m_displaySelectCode);

    /// <summary>
    /// Takes the field by reference so that a failed lookup zeroes it, and the next read returns
    /// null without searching the scene.
    /// </summary>
    private static Entity? Find(ref ulong code)
    {
        if (code == 0) return null;
        var found = GameSceneManager.Instance.FindEntity(code);
        if (found == null) code = 0;
        return found;
    }

    public void Update() => CheckDisplaySelected();

    public void CheckDisplaySelected()
    {
        // A selection without a transform is left alone. At exactly the maximum distance it is
        // kept.
        if (owner is not { } player || displaySelected is not { transform: not null } selected) return;
        if (Vector2.Distance(player.position2d, selected.position2d) > MaxDisplaySelectedDistance)
            Erase_DisplaySelected();
    }

    public void Erase_DisplaySelected()
    {
        displaySelected?.OnDeselect();
        m_displaySelectCode = 0;
    }

    public void Erase_ObjectSelected()
    {
        m_curSelectedCode = 0;
        m_selectionCount = 0;
    }

    public void RoleDisapear(uint code)
    {
        // Compares the stored code, not the property, so it matches even if the entity can't be
        // found any more.
        if (code != 0 && m_displaySelectCode == code) Erase_DisplaySelected();
    }

    public void OnCharacterDead(Character dead)
    {
        if (dead.code == m_displaySelectCode) Erase_DisplaySelected();
    }

    public void Write_AutoMissTarget(uint code) => m_autoMissTargetCode = code;
    public void EraseAutoMissTarget() => m_autoMissTargetCode = 0;
    /// <summary>
    /// Unlike Find, a failed lookup keeps the code, so a later call can still succeed.
    /// </summary>
    public Entity? GetAutoMissTarget() => m_autoMissTargetCode == 0 ? null : GameSceneManager.Instance.FindEntity(m_autoMissTargetCode);
}
