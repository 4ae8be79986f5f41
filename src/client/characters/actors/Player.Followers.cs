/*
 * Keeps a player's pet, guard, holy shield and relics, and shows, hides and unloads them together.
 * The Create methods store the data IDs, which outlive UnloadFollowObject, so that
 * ReCreateFollowObject can pass the same IDs in again. ReleaseFollowers clears the IDs as well,
 * for when nothing is to come back. UpdateFollowers passes the frame time to the three characters,
 * but not to the relics.
 */
using Mirad;
using Mirad.Engine;

namespace VeRazov;

// Who follows a player: its pet, guard, holy shield and relics.
public partial class Player
{
    // What they are made from again after a death.
    protected uint m_petDataID, m_guardDataID, m_holyShieldDataID;
    /// <summary>
    /// Null means that the player has no such follower; the shared methods below skip it.
    /// </summary>
    protected Character? m_pet, m_guard, m_holyShield;
    public Character? Guard => m_guard;
    public bool HasGuard => m_guard != null;
    protected RelicManager? m_relics;

    public Character? Pet => m_pet;
    public RelicManager? Relics => m_relics;

    public void CreatePet(uint id)
    {
        // Stored before the check, so an ID of 0 also replaces the old one, and a later
        // ReCreateFollowObject asks for no pet.
        m_petDataID = id;
        if (id != 0) Unbuilt.Report();
    }

    public void CreateGuard(uint id)
    {
        m_guardDataID = id;
        if (id != 0) Unbuilt.Report();
    }

    public void CreateHolyShield(uint id)
    {
        m_holyShieldDataID = id;
        if (id != 0) Unbuilt.Report();
    }

    /// <param name="inPanel">The player stands in a panel, not in the world.</param>
    public void InitRelic(List<uint>? ids, bool inPanel)
    {
        // A null or empty list is accepted and does nothing.
        if (ids is { Count: > 0 }) Unbuilt.Report();
    }

    public void SetShowRelic() => m_relics?.SetShow();
    public void SetHideRelic() => m_relics?.SetHide();

    public void ShowFollowObject() => RenderFollowers(true);
    public void HideFollowObject() => RenderFollowers(false);

    void RenderFollowers(bool render)
    {
        if (render) SetShowRelic();
        else SetHideRelic();
        m_pet?.SetRender(render, -1);
        m_guard?.SetRender(render, -1);
        m_holyShield?.SetRender(render, -1);
    }

    /// <summary>Sends the followers away; they come back with <see cref="ReCreateFollowObject"/>.</summary>
    public void UnloadFollowObject()
    {
        // Each follower is uninitialized while its field still refers to it; the relics are only
        // let go. The data IDs stay as they are.
        m_pet?.Uninitialize();
        m_guard?.Uninitialize();
        m_holyShield?.Uninitialize();
        m_pet = m_guard = m_holyShield = null;
        m_relics = null;
    }

    public void ReCreateFollowObject()
    {
        CreatePet(m_petDataID);
        CreateGuard(m_guardDataID);
        CreateHolyShield(m_holyShieldDataID);
    }

    void ReleaseFollowers()
    {
        UnloadFollowObject();
        // With the IDs at 0, ReCreateFollowObject does nothing until a Create method is given a
        // new ID.
        m_petDataID = m_guardDataID = m_holyShieldDataID = 0;
    }

    void UpdateFollowers(float dt)
    {
        m_pet?.FrameUpdate(dt);
        m_guard?.FrameUpdate(dt);
        m_holyShield?.FrameUpdate(dt);
    }

    /// <summary>Takes a follower away, and brings it back.</summary>
    public void UnloadPet() => Unbuilt.Report();
    public void ReCreatePet() => Unbuilt.Report();
    public void UnloadGuard() => Unbuilt.Report();
    public void ReCreateGuard() => Unbuilt.Report();
    public void UnloadRelic() => Unbuilt.Report();
    public void ReInitRelic() => Unbuilt.Report();
    public void SetHidePet() => Unbuilt.Report();
    public void SetShowPet() => Unbuilt.Report();
    public void SetHideGuard() => Unbuilt.Report();
    public void SetShowGuard() => Unbuilt.Report();
    public void UpdateCurRelic(uint relic) => Unbuilt.Report();
    public void ReSetFollowPositionAndFacing() => Unbuilt.Report();
}
