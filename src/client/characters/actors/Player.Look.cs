/*
 * Dresses a player on a skeleton through a controller that is taken from AvatarManager and given
 * back to it, and holds the state of a player in another shape. InitAvatarController gives the old
 * controller back before it takes a new one. ReleaseLook ends the shape and has the rider's entity
 * removed from the scene.
 */
using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

// What a player wears, and the shapes it can take.
public partial class Player
{
    /// <summary>How a player looks while it has another shape.</summary>
    public sealed class CTransformInfo
    {
        public Dictionary<string, string>? dicAnimations, dicSlotAnimation;
        public int slotModelDataID;
        public float posOffset;
        public string groundVFX = "";
        public TransformModelData? data;
    }

    /// <summary>
    /// Static, so all players share it. The property hands out this same dictionary, and a change
    /// made through it reaches them all.
    /// </summary>
    static readonly Dictionary<uint, CTransformInfo> m_dicCachedTransformInfo = [];
    public static Dictionary<uint, CTransformInfo> DicCachedTransformInfo => m_dicCachedTransformInfo;

    protected CTransformInfo? m_transformInfo;
    /// <summary>Who rides on the transformed player.</summary>
    protected Character? m_slotCharacter;

    /// <summary>
    /// An ID without its info doesn't count yet as transformed.
    /// </summary>
    public bool IsTransformDragonState() => TransformID != 0 && m_transformInfo != null;

    void ReleaseLook()
    {
        m_transformInfo = null;
        if (m_slotCharacter == null) return;
        // The rider's code is needed for the removal, so the field is cleared only afterwards.
        GameSceneManager.Instance.PostRemove(m_slotCharacter.code);
        m_slotCharacter = null;
    }

    /// <summary>Starts dressing the player from the skeleton of its career.</summary>
    protected void InitAvatarController(int dataID)
    {
        RemoveAvatarController();
        string skeleton = EquipUtils.GetPlayerSkeletonModel(dataID);
        // The old controller is already gone here, so a career without a skeleton leaves the
        // player with none.
        if (skeleton.Length == 0) return;
        m_avatarController = AvatarManager.Instance.Get();
        m_avatarController.Owner = this;
        m_avatarController.InitSkeleton(skeleton, dataID);
        InitAvatarData(dataID);
    }

    protected void RemoveAvatarController()
    {
        if (m_avatarController != null) AvatarManager.Instance.Remove(m_avatarController);
        m_avatarController = null;
    }

    public void ResetFlyStateDelayTime() => Unbuilt.Report();

    void UpdateWingState(float dt)
    {
        if (m_wingPlayer != null) Unbuilt.Report();
    }

    void UpdateGodWeaponState(float dt)
    {
        if (m_godWeaponPlayer != null || m_godOffHandPlayer != null) Unbuilt.Report();
    }
}
