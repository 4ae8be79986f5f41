/*
 * Posts a message when the local player's body enters or leaves the volume, and shows an effect at
 * the element's place. OnInitilaize prepares the collider, the message parameters and the effect,
 * and subscribes to changes of the player's controller; OnUninitialize removes the subscription
 * and the effect. Entering and leaving arrive from VolumeElement through OnEntered and OnLeft,
 * which drop repeats by the time of the last entry and the frame of the last exit.
 */
using Common;
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Marks a function of the city, such as a shop: a player who comes near gets a button for it.</summary>
public sealed class UITrigger : VolumeElement
{
    public enum EUITriggerContent
    {
        Undefine = 0, MainCityMainCopy = 1, ArtifactCopy = 2, TeamCopy = 3, WorldBoss = 4, Battle = 5, CrossServerBattle = 6, Holiday = 7,
        MoneyCopy = 8, ExperienceCopy = 9, BreakthroughStoneCopy = 10, RefineStoneCopy = 11, SophisticationStoneCopy = 12,
        CultivationCopy = 13, Casino = 14, Consignment = 15, Guild = 16, DressStore = 17, MountStore = 18, RankingList = 19, Heaven = 20,
        Athletics = 21, Worship = 22, Elite = 23, Convoy = 24, DateWithCP = 25, ProposeMarriage = 26, LoveTree = 27, LoveLock = 28,
        OrderFuture = 29, Wedding = 30, FactionNPC = 31, GoNextFloorNPC = 32, StormDCStatue = 33, SeaFightNPC = 34,
        GoNextFloorNPC_ColdWindForest = 35,
    }

    public EUITriggerContent m_msgContent = EUITriggerContent.MainCityMainCopy;
    public string m_vfxResourcePath = Effects;

    private Message.Params m_msgParams = [];
    private int m_lastTriggerOutFrame = -1;
    /// <summary>
    /// Null lets the next entry through at once, because a comparison with null in OnEntered is
    /// false.
    /// </summary>
    private float? _lastTriggerIn;
    private VFXBase? m_vfx;

    public UITrigger() => Shape = TriggerVolume.VolumeType.Sphere;

    public override ESceneElementType GetElementType() => ESceneElementType.UITrigger;

    public VFXBase? vfx => m_vfx;

    protected override void OnInitilaize()
    {
        InitCollider();
        // The content is read only here, so changing m_msgContent afterwards doesn't change the
        // message until this runs again.
        m_msgParams = [(Message.DataType.Integer, (int)m_msgContent)];
        // When the effect or its transform is missing, m_vfx stays null and OnUninitialize has
        // nothing to remove.
        if (LoadVFX(m_vfxResourcePath) is { transform: { } place } effect)
        {
            m_vfx = effect;
            KivoUtils.CopyTransformSRT(Transform, place);
        }
        GameSig.Scene.slot_PlayerCharacterControllerChanaged += Rest;
    }

    protected override void OnUninitialize()
    {
        GameSig.Scene.slot_PlayerCharacterControllerChanaged -= Rest;
        if (m_vfx != null) VFXManager.Instance.RemoveImmediate(m_vfx.id);
        m_vfx = null;
    }

    // A body that was replaced at the same position mustn't count as entering again.
    private void Rest() => _lastTriggerIn = Clock.Time;

    /// <summary>
    /// Limits only OnTriggerCheck; physics events don't ask this, so OnEntered and OnLeft test the
    /// collider themselves.
    /// </summary>
    protected override bool Watches(Character character) => character.IsLocalPlayer();

    protected override void OnEntered(Collider other)
    {
        // Once a second is enough.
        if (Clock.Time - _lastTriggerIn < 1) return;
        // Reached only by an entry that passes: after one at 10.0, one at 10.4 is dropped without
        // restarting the second, and one at 11.2 counts.
        Rest();
        if (IsLocalPlayer(other)) DoTriggerIn();
    }

    protected override void OnLeft(Collider other)
    {
        if (m_lastTriggerOutFrame == Clock.Frame) return;
        m_lastTriggerOutFrame = Clock.Frame;
        if (!IsLocalPlayer(other)) return;
        DoTriggerOut();
        // Whoever turns back at once needs the button again.
        _lastTriggerIn = null;
    }

    public void DoTriggerIn()
    {
        if (Scene.IsLoadingAllOk) Post(m_msger, MessageId.UITrigger, m_msgParams);
    }

    /// <summary>
    /// Uses the same id and parameters as entering, so a receiver can tell the two apart only by
    /// the extra arguments.
    /// </summary>
    public void DoTriggerOut() => Post(m_msger, MessageId.UITrigger, m_msgParams, 0, 1);
}
