using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

// A player's followers: pet, guard, holy shield and relics. Their ids are kept when they are removed, so that they can be restored.
public partial class Player
{
    private sealed partial class PlayerLife
    {
        public uint Pet, Guard, HolyShield;
    }

    protected Pet? m_pet;
    protected Guard? m_guard;
    protected HolyShield? m_holyShield;

    public Pet? Pet => m_pet;
    public Guard? Guard => m_guard;
    public HolyShield? HolyShield => m_holyShield;
    public bool HasGuard => m_guard != null;

    /// <summary>Replaces the pet; 0 only removes it.</summary>
    public void CreatePet(uint id)
    {
        UnloadPet();
        _playerLife.Pet = id;
        if (id == 0 || IsRemotePlayer() && GameSettingManager.Instance.HideOthersPlayerPet || !MayBeFollowed(GameSceneManager.DisplayFlagPet))
            return;
        m_pet = Call(GameSceneManager.Instance.PopPet(), new CharacterUtils.PetInitInfo(id, m_code));
        ResetPetPositionAndFacing();
    }

    /// <summary>Replaces the guard; 0 only removes it.</summary>
    public void CreateGuard(uint id)
    {
        UnloadGuard();
        _playerLife.Guard = id;
        if (id == 0 || IsRemotePlayer() && GameSettingManager.Instance.HideOthersPlayerGuard || !MayBeFollowed(GameSceneManager.DisplayFlagGuard))
            return;
        m_guard = Call(GameSceneManager.Instance.PopGuard(), new CharacterUtils.GuardInitInfo(id, m_code));
        ResetGuardPositionAndFacing();
    }

    /// <summary>The shield is shown as long as its protection lasts.</summary>
    public void CreateHolyShield(uint id)
    {
        _playerLife.HolyShield = id;
        var wanted = id != 0 && BattleHolyShield > 0 && !LiesAlone && GameSceneManager.Instance.IsDisplay(GameSceneManager.DisplayFlagRelic);
        if (wanted && m_holyShield?.dataId == id) return;
        UnloadHolyShield();
        if (wanted)
            m_holyShield = Call(GameSceneManager.Instance.PopHolyShield(), new CharacterUtils.HolyShieldInitInfo(id, m_code));
    }

    // The followers of the other players stay with their dead.
    private bool LiesAlone => IsLocalPlayer() && HasFlag(ECharacterFlag.DeadFinish);

    // A couple is alone in its house.
    private bool IsAlone => LiesAlone || GameSceneManager.Instance.currentMapAI == EMapAI.TripleHouse
        && (MarryManager.Instance.ManCode == m_code || MarryManager.Instance.WomanCode == m_code);

    private bool MayBeFollowed(int display) => GameSceneManager.Instance.IsDisplay(display) && !IsAlone;

    private T? Call<T>(T? idle, CharacterUtils.EntityInfo record) where T : Follower, new()
    {
        var follower = Follower.Wake(idle, record);
        follower?.SetOwner(this);
        follower?.DirtyAllSkin();
        // Otherwise the followers of players that are left out of a crowd would walk about alone, and those of passengers beside the car.
        if (RenderSelfLOD != ModelLODLevel.Default || IsAboard || IsHiddenInJump(follower)) Hide(follower);
        else if (IsHidden) follower?.ReturnToLayer();
        return follower;
    }

    // A shield stays around its player.
    private bool IsHiddenInJump(Follower? follower) => IsLocalPlayer() && IsInState(EntityState.SceneJump) && follower is not VeRazov.HolyShield;

    public void ReCreatePet() => CreatePet(_playerLife.Pet);
    public void ReCreateGuard() => CreateGuard(_playerLife.Guard);
    public void ReCreateHolyShield() => CreateHolyShield(_playerLife.HolyShield);

    public void ReCreateFollowObject()
    {
        ReInitRelic();
        ReCreatePet();
        ReCreateGuard();
        ReCreateHolyShield();
    }

    public void UnloadPet()
    {
        m_pet?.Uninitialize();
        m_pet = null;
    }

    public void UnloadGuard()
    {
        m_guard?.Uninitialize();
        m_guard = null;
    }

    public void UnloadHolyShield()
    {
        m_holyShield?.Uninitialize();
        m_holyShield = null;
    }

    /// <summary>Removes the followers; <see cref="ReCreateFollowObject"/> restores them.</summary>
    public void UnloadFollowObject()
    {
        UnloadPet();
        UnloadRelic();
        UnloadGuard();
        UnloadHolyShield();
    }

    private void UpdateFollowers(float dt)
    {
        m_pet?.FrameUpdate(dt);
        m_guard?.FrameUpdate(dt);
        Relics?.FrameUpdate(dt);
        m_holyShield?.FrameUpdate(dt);
    }

    public override void Hide(Holder why, bool hides)
    {
        base.Hide(why, hides);
        m_pet?.ReturnToLayer();
        m_guard?.ReturnToLayer();
        m_holyShield?.ReturnToLayer();
        Relics?.FollowOwner();
    }

    public void ShowFollowObject()
    {
        SetShowRelic();
        SetShowPet();
        SetShowGuard();
        SetShowHolyShield();
    }

    public void HideFollowObject()
    {
        SetHideRelic();
        SetHidePet();
        SetHideGuard();
        SetHideHolyShield();
    }

    /// <summary>Shows or hides the followers like their player.</summary>
    internal void SyncFollowObject()
    {
        if (RenderSelfLOD == ModelLODLevel.Default) ShowFollowObject();
        else HideFollowObject();
    }

    public void SetShowPet()
    {
        Show(m_pet);
        if (!IsAboard) m_pet?.ShowName();
    }

    public void SetHidePet() => Hide(m_pet);
    public void SetShowGuard() => Show(m_guard);
    public void SetHideGuard() => Hide(m_guard);
    public void SetShowHolyShield() => Show(m_holyShield);
    public void SetHideHolyShield() => Hide(m_holyShield);

    // Followers have no seats.
    private void Show(Follower? follower)
    {
        if (!IsAboard) follower?.SetRender(true, -1);
    }

    private static void Hide(Follower? follower)
    {
        // The other followers have no display of their own, and their code would remove their player's.
        if (follower is Pet) HUDManager.Instance.RemoveHUD(follower);
        follower?.SetRender(false, -1);
    }

    public void ReSetFollowPositionAndFacing()
    {
        ResetPetPositionAndFacing();
        ResetGuardPositionAndFacing();
    }

    public void ResetPetPositionAndFacing()
    {
        if (m_pet == null) return;
        var place = m_pet.GetFinalPosition();
        Place(m_pet, Follower.IsFree(place) ? place : position);
    }

    public void ResetGuardPositionAndFacing()
    {
        if (m_guard != null) Place(m_guard, m_guard.GetFinalPosition());
    }

    private void Place(Follower follower, Vector3 place)
    {
        follower.SetPosition(place, true);
        follower.SetDirection2d(GetFacingDirection2d());
    }

    // The followers are positioned relative to the wings' slot, which only exists once the body is loaded.
    private void FitFollowersToBody()
    {
        if (BodyLOD != ModelLODLevel.Default || !HasFlag(ECharacterFlag.Render | ECharacterFlag.HideByUI)) return;
        Relics?.TryCreateRelic();
        ResetRelic();
        m_pet?.SetOwner(this);
        m_guard?.SetOwner(this);
        ResetGuardPositionAndFacing();
        m_holyShield?.SetOwner(this);
    }
}
