/*
 * Passes the game's calls on to the managers that do the work. Initialize creates these managers,
 * but the calls for displays take effect only once the panel has called InitWarehouse, which opens
 * the gate CouldWork. From then on hosts are added, refreshed and removed through the static
 * methods, Refrash runs once a frame, and Clear empties everything when a map is left. The signal
 * of a character's death also leads to RemoveHUD.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>
/// The entry point for everything shown over heads: names, bars, titles and numbers. Until the panel for them exists,
/// nothing is shown and nothing is kept.
/// </summary>
public sealed class HUDSys : Singleton<HUDSys>
{
    /// <summary>
    /// Set by InitWarehouse and not reset by Clear, so the next map can go on without a new panel.
    /// </summary>
    private bool couldWork;

    public static Camera? MainCamera => CameraManager.Instance.mainCamera;
    public static Camera? UICamera => UIManager.Instance.GetCameraUI(UIManager.LayerUI_0);
    /// <summary>
    /// Read anew at each use and null while there is no local player, so don't hold on to it across
    /// maps.
    /// </summary>
    public static Character? SelfPlayer => GameSceneManager.Instance.localPlayer;
    public static EMapAI MapAI => GameSceneManager.Instance.currentMapAI;

    /// <summary>
    /// IsCreated is tested first, so that Instance is touched only if there is one.
    /// </summary>
    private static bool CouldWork => IsCreated && Instance.couldWork;

    public override void Initialize()
    {
        HUDDataManager.Create();
        HUDWarehouse.Create();
        HUDSchemeManager.Create();
        HUDStringColor.Create();
        HUDAnimObjectManager.Create();
        // Subscribed last, when the data manager that the handler relies on exists.
        GameSig.Scene.slot_CharacterWillDead += OnDeadFinish;
    }

    public override void Uninitialize()
    {
        // Unsubscribed first, so that no death reaches a destroyed manager. Leaving it out would
        // also make the handler run twice after the next Initialize.
        GameSig.Scene.slot_CharacterWillDead -= OnDeadFinish;
        HUDDataManager.Destroy();
        HUDWarehouse.Destroy();
        HUDSchemeManager.Destroy();
        HUDStringColor.Destroy();
        HUDAnimObjectManager.Destroy();
    }

    /// <summary>Receives the panel's templates and canvases.</summary>
    public void InitWarehouse(Transform? unitTypeLib, Transform? runtimeRoot, Transform? warehouse)
    {
        HUDWarehouse.Instance.InitWarehouse(unitTypeLib, runtimeRoot, warehouse);
        // Only after the warehouse has its templates; if that call throws, the gate stays shut.
        couldWork = true;
    }

    public static bool HasHUD(Character? character) => CouldWork && HUDDataManager.Instance.HasHUD(character);

    /// <summary>
    /// A call before the panel is ready is dropped, not queued, so the character must be added
    /// again later.
    /// </summary>
    public static void AddHUD(Character? character)
    {
        if (CouldWork && character != null) HUDDataManager.Instance.AddHUD(character);
    }

    /// <summary>
    /// The overload is chosen by the declared type: a Dungeon held in a Character variable goes to
    /// the method above.
    /// </summary>
    public static void AddHUD(Dungeon? machine)
    {
        if (CouldWork && machine != null) HUDDataManager.Instance.AddHUD(machine);
    }

    public static void RemoveHUD(Character? character)
    {
        if (CouldWork && character != null) HUDDataManager.Instance.RemoveHUD(character);
    }

    public static void RemoveHUD(Dungeon? machine)
    {
        if (CouldWork && machine != null) HUDDataManager.Instance.RemoveHUD(machine);
    }

    public static void EnableHUD(Character? character, bool enable)
    {
        if (CouldWork && character != null) HUDDataManager.Instance.EnableHUD(character, enable);
    }

    /// <summary>Names a dropped thing.</summary>
    public static void AddHUDItem(Transform? node, int item, int count, int fateLevel)
    {
        if (CouldWork && node != null) HUDDataManager.Instance.AddHUDItem(node, item, count, fateLevel);
    }

    public static void RemoveHUDItem(Transform? node)
    {
        // Unlike in AddHUDItem, a null node isn't stopped here but handed on.
        if (CouldWork) HUDDataManager.Instance.RemoveHUDItem(node);
    }

    /// <summary>Updates some elements of a character.</summary>
    public static void RefreshHUD(Character? character, eHUDElementType elements)
    {
        if (CouldWork) HUDDataManager.Instance.RefrashHUD(character, elements);
    }

    /// <summary>The character's maximum health has changed.</summary>
    public static void RefrashHMAMax(Character? character)
    {
        if (!CouldWork || character == null) return;
        // The new maximum goes in before the bars are refreshed. Both kinds of bar are named
        // because the scheme decides which one a host has.
        HUDDataManager.Instance.RefrashHMAMax(character);
        RefreshHUD(character, eHUDElementType.HP | eHUDElementType.LHP);
    }

    /// <summary>Updates all elements.</summary>
    public static void Refresh(Character? character)
    {
        if (CouldWork) HUDDataManager.Instance.Refresh(character);
    }

    /// <summary>Shows a rising number or word over the target.</summary>
    public static void RefrashCombatUI(Character target, Character user, string text, eHUDCombatType type)
    {
        if (CouldWork) HUDDataManager.Instance.RefrashCombatUI(target, user, text, type, KindOf(target, user, type));
    }

    /// <summary>
    /// The first true line wins, so the order is the rule. A monster that hits the local player
    /// gives PlayerHurt, although the user is a monster; if it hits another player, the result is
    /// FriendMonsterDamage. Healing is decided before anyone is looked at.
    /// </summary>
    private static eHUDCombatUIType KindOf(Character target, Character user, eHUDCombatType type) => true switch
    {
        _ when type == eHUDCombatType.Recover => eHUDCombatUIType.Recover,
        _ when target.IsLocalPlayer() => eHUDCombatUIType.PlayerHurt,
        _ when target.IsMonster() && CombatUtils.IsFriend(SelfPlayer, target) => eHUDCombatUIType.FriendMonsterHurt,
        _ when user.IsMonster() => eHUDCombatUIType.FriendMonsterDamage,
        _ when user.IsRelic() => eHUDCombatUIType.HalidomDamage,
        _ when user.IsPet() => eHUDCombatUIType.HeroDamage,
        _ => eHUDCombatUIType.PlayerDamage,
    };

    /// <summary>Moves everything to its host's position. Called once a frame, after all movement.</summary>
    public static void Refrash(float deltaTime)
    {
        if (!CouldWork) return;
        HUDAnimObjectManager.Instance.Refresh();
        HUDWarehouse.Instance.Refrash();
        HUDDataManager.Instance.Refrash(deltaTime);
    }

    /// <summary>Called when the player leaves the map.</summary>
    public static void Clear()
    {
        if (!CouldWork) return;
        HUDDataManager.Instance.Clear();
        HUDWarehouse.Instance.Clear();
    }

    /// <summary>
    /// This and CloseHUD don't ask CouldWork, so they need the warehouse that Initialize creates.
    /// </summary>
    public static void OpenHUD() => HUDWarehouse.Instance.Show(true);

    public static void CloseHUD() => HUDWarehouse.Instance.Show(false);

    /// <summary>
    /// Goes through RemoveHUD to get its checks, so a death before the panel exists does nothing.
    /// </summary>
    private static void OnDeadFinish(Character character) => RemoveHUD(character);
}
