/*
 * Holds per-instance state of a character as plain fields, from control flags and movement to
 * relations, buffs and looks, without logic of its own. The initialisers run once when the object
 * is constructed, so a value that belongs to one life must be set back by code if the object
 * serves again. Nullable fields start as null and need a check before use. Readonly collections
 * can be filled and emptied but not exchanged, while the other lists can be replaced, which leaves
 * earlier references pointing at the old one.
 */
using CharacterBT;
using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using UniCinematic;
using ZuzOzidi;

namespace VeRazov;

public partial class Character
{
    // States and control.
    protected ECharacterFlag m_flag;
    protected EServerFlag m_serverFlag;
    /// <summary>
    /// Zero, the starting value, means that no bit is set; several kinds of control can hold at
    /// once, so clear single bits instead of assigning.
    /// </summary>
    protected EHardControlType m_hardControl;
    protected ESoftControlType m_softControl;
    protected EMoveBreakType m_moveBreak;
    protected ECharacterVFXFlag m_vfxFlag;
    protected Career m_curCareer;
    protected bool m_isFly;
    protected bool m_specDead;
    protected bool m_isBattleState;
    /// <summary>
    /// Starts at the time of construction, not at a minimum date, so an interval measured from it
    /// begins near zero.
    /// </summary>
    protected DateTime m_inBattleStateTime = WallClock.Now;
    protected bool m_isCinematicCharacter;
    protected bool m_isRemotePlayerRobot;
    /// <summary>Made by a creation record.</summary>
    protected bool m_isCreate = true;

    // Properties and movement.
    private RolePropertyComponent? m_propsEx;
    /// <summary>The battle properties from before a transformation.</summary>
    protected DataTable? m_cacheAttribute;
    /// <summary>
    /// A neutral 1 rather than 0, unlike the walking speed below.
    /// </summary>
    protected float m_baseSpeed = 1;
    /// <summary>Units a second; 0 until the derived class sets it.</summary>
    protected float m_walkSpeed;
    protected Character? m_curCarrier;
    protected ulong m_curCollectID;

    // The AI.
    protected AIState? AIControl;
    protected AIManager? m_aiManager;
    protected DataTable? m_btData;
    protected BehaviorTree? m_btAI;

    // Relations: lists of object codes by Force. Null for models in panels and for NPCs.
    protected Dictionary<int, List<ulong>>? m_targetList;
    /// <summary>
    /// Private and readonly: one list per character that can be refilled without a new allocation,
    /// so its content doesn't outlast the next filling.
    /// </summary>
    private readonly List<ulong> getList = [];
    protected List<ulong> m_fightBackList = [];
    protected List<ulong> m_fightBackShowList = [];
    private DateTime m_toFightTime = WallClock.Now;

    // Skills, hits and death.
    protected uint m_cacheBaseSkill;
    protected float m_cacheSkillTime;
    protected Skill? m_currentSkill;
    protected ulong m_curSelectedTargetId;
    protected readonly List<BuffInstance> m_buffInstances = [];
    protected readonly Dictionary<int, BuffReduce> m_buffReduce = [];
    public int WaitServerBuffID;
    protected string m_killerName = "";
    protected ulong m_attackCode;
    protected Vector3 m_beAttackDir;
    protected float m_beAttackedHP;
    /// <summary>
    /// Each entry ties an effect's id to its path and its starting time.
    /// </summary>
    protected readonly List<HitVFX> m_hitVFX = [];
    protected List<DropObject> m_dropObject = [];
    protected float m_dropGap = 0.12f;

    // The look.
    private CharacterSkin? m_characterSkin;
    protected string m_modelName = "";
    protected int m_modelLod;
    /// <summary>
    /// Starts at -1 because 0 could be taken for a real index.
    /// </summary>
    protected int m_modelMaterialIndex = -1;
    protected bool m_isModelInitFinish;
    protected ModelLODLevel m_renderSelfLOD;
    protected readonly Dictionary<string, Transform> m_slots = [];
    /// <summary>
    /// One key can hold several effect ids, so clearing a slot means going through its whole list.
    /// </summary>
    protected readonly Dictionary<int, List<uint>> m_dicSlotsVfxs = [];
    protected uint m_specVFX;
    protected readonly List<MaterialRender> m_materialRenderers = [];
    protected int m_curVisualType = 1;
    /// <summary>
    /// Starts at 1, as do the scales below, so that multiplying by it changes nothing.
    /// </summary>
    protected float m_curTransparency = 1;
    protected float m_blinkTime = -1, m_blinkPower = 1, m_blinkIntensity = 1, m_configBlinkTime = 1;
    protected Vector3 m_blinkColor = Vector3.One;
    protected LightingInfo? m_pointLightInfo;
    private Texture2D? m_dissolveNoise;
    protected float m_swipeCurveTime;
    protected Curve? m_swipeCurve;
    protected float m_finalBodyScale = 1, m_curBodyScale = 1;
    /// <summary>A gradual change of the body's scale: its duration, its target, and the time that has passed.</summary>
    protected float m_bodyScaleTime, m_bodyScaleValue, m_scaletime;
    protected float m_hudHeightScale = 1;
    protected AnimationPlayer? m_wingPlayer, m_godWeaponPlayer, m_godOffHandPlayer, m_mountPlayer;
    protected Transform? m_mountSkin;
    protected List<QueueAnimationInfo>? m_listQueueAnimaionInfos;
    protected PrivateCinematic? m_cinematic;
    protected uint m_runVFXID;
    protected string m_runSoundName = "";
}
