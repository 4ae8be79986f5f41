/*
 * Finds the display of a character by its code and passes changes on to it. AddHUD borrows a
 * display from HUDWarehouse and wraps it in a HUDData, RemoveHUD gives it back, and requests for a
 * character without a display do nothing. Refrash runs once for each step of time and updates the
 * characters first, then doors, dungeons, items and other objects, which have helpers of their
 * own. While a skill controls the camera, EnableHUD is blocked and new displays are reduced to
 * their combat part.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>All characters with a display, by object code, and the labels of other objects.</summary>
public sealed class HUDDataManager : Singleton<HUDDataManager>
{
    private readonly Dictionary<ulong, HUDData> hudDatasHeap = [];
    // A separate dictionary, because a pet may have the same code as another character.
    private readonly Dictionary<ulong, HUDData> petDatasHeap = [];
    /// <summary>
    /// The entries of both dictionaries in one list, for the loops over all displays. AddHUD,
    /// RemoveHUD and Clear change it along with them.
    /// </summary>
    private readonly List<HUDData> hudDatasHeapValues = [];
    private readonly HUDDataManorObject hudManorObjects = new();
    private readonly HUDDataItems hudItems = new();
    private readonly HUDDataObjectInstance hudObjectInstance = new();
    /// <summary>
    /// Null until InitHUDDataTrigger is called, and again after Clear.
    /// </summary>
    private HUDDataTrigger? hudTrigger;
    private bool isReforceCureCamera;

    public eHUDSysState hudSysState { get; private set; } = eHUDSysState.NormalMode;

    public override void Uninitialize()
    {
        hudDatasHeap.Clear();
        petDatasHeap.Clear();
    }

    public bool HasHUD(Character? character) => Find(character) != null;

    public void AddHUD(Character character)
    {
        // A second call for a known code borrows no other display; it only updates the one in use.
        if (Find(character) is { } known)
        {
            // The same character may have been created again.
            if (!character.IsLocalPlayer()) known.HostCharacter = character;
            // Must follow the change of host, since it reads from the new one.
            known.Refrash();
            hudTrigger?.InitData();
            return;
        }
        var mask = HUDSchemeManager.Instance.JudgeHostType(character);
        // If no display can be had, nothing is stored, so a later AddHUD tries again.
        if (HUDWarehouse.Instance.BorrowHUDObject(mask, HUDSchemeManager.Instance.GetHUDScheme(mask)) is not { } display)
            return;
        var data = new HUDData(character, display);
        // Add would throw on a code that is already there; the search above rules that out.
        HeapOf(character).Add(character.code, data);
        hudDatasHeapValues.Add(data);
        // Puts the display in place at once, instead of with the next Refrash.
        data.RefrashHUDLocation();
        // This display wasn't in the list when EnableReforceCameraHUD went through it, so it is
        // switched here.
        if (hudSysState == eHUDSysState.ReforceCameraMode) display.UnNormalShow(eHUDUnitType.CombatUI);
    }

    public void RemoveHUD(Character character)
    {
        // The entry leaves the dictionary and the list before its display is returned, so no
        // update can reach a display that another character may have borrowed.
        if (!HeapOf(character).Remove(character.code, out var data)) return;
        hudDatasHeapValues.Remove(data);
        HUDWarehouse.Instance.RepayHUDObject(data.HUDObject);
    }

    public void EnableHUD(Character character, bool enable)
    {
        if (isReforceCureCamera) return;
        // Disabling a character without a display creates none.
        if (Find(character) is { } data) data.HUDObject.EnableAllHudUnit(enable);
        else if (enable) AddHUD(character);
    }

    public void EnableHUDUnit(eHUDUnitType units, bool enable, Character? character) => Find(character)?.HUDObject.EnableHUDKivoType(units, enable);

    public void EnableHUDUnit(eHUDUnitType units, bool enable, IEnumerable<Character>? characters)
    {
        foreach (var character in characters ?? []) EnableHUDUnit(units, enable, character);
    }

    public void RefrashHUD(Character? character, eHUDElementType elements) => Find(character)?.Refrash(elements);
    public void Refresh(Character? character) => Find(character)?.Refrash();
    public void RefreshLocation(Character? character) => Find(character)?.RefrashHUDLocation();
    public void RefrashHMAMax(Character character) => FindFighter(character)?.RefrashMaxHMA();

    public void RefrashCombatUI(Character target, Character user, string text, eHUDCombatType type, eHUDCombatUIType kind) =>
        FindFighter(target)?.HUDObject.SetString(target, user, text, type, kind);

    /// <summary>
    /// The declared type picks this overload: a Dungeon held in a variable of type Character gets
    /// an ordinary display instead.
    /// </summary>
    public void AddHUD(Dungeon machine) => hudManorObjects.AddMFlagHUD(machine);
    public void RemoveHUD(Dungeon machine) => hudManorObjects.RemoveCFHUD(machine);

    public void AddHUDItem(Transform node, int item, int count, int fateLevel) => hudItems.AddHUDItem(node, item, count, fateLevel);
    public void RemoveHUDItem(Transform? node) => hudItems.RemoveHUDItem(node);

    public void AddHUDObjectInstance(ulong code, string name, string guild, uint guildTitle, uint title, float heightOffset) =>
        hudObjectInstance.AddHUDObjectInstance(code, name, guild, guildTitle, title, heightOffset);

    public void RemoveHUDObjectInstance(ulong code) => hudObjectInstance.RemoveHUDObjectInstance(code);

    /// <summary>The number of rows above the character's head.</summary>
    public int GetHUDCount(Character? character) => Find(character)?.HUDObject.GetHUDCount() ?? 0;

    /// <summary>While a skill controls the camera, only numbers are shown.</summary>
    /// <param name="codes">Its targets, which then need a display.</param>
    public void EnableReforceCameraHUD(IReadOnlyList<ulong>? codes, bool enable)
    {
        // If codes is null, the comparison is false and the loop is skipped.
        for (var i = 0; i < codes?.Count; i++)
        {
            if (GameSceneManager.Instance.FindEntity(codes[i]) is Character target)
                HUDManager.Instance.EnableHUD(target, true);
        }
        // Set only after the targets were enabled, because EnableHUD of this class returns at once
        // while it is true.
        isReforceCureCamera = enable;
        foreach (var data in hudDatasHeapValues) data.HUDObject.SetReforceCameraHUDUnit(enable);
        hudSysState = enable ? eHUDSysState.ReforceCameraMode : eHUDSysState.NormalMode;
    }

    /// <summary>Names the doors of the map.</summary>
    public void InitHUDDataTrigger() => (hudTrigger ??= new()).InitData();

    public void Refrash(float deltaTime)
    {
        // Update must not add or remove displays, as foreach throws when its list changes. The
        // static lambda gets its data as an argument, so no closure is allocated for each display.
        foreach (var data in hudDatasHeapValues) Safely.Run(static one => one.data.Update(one.deltaTime), (data, deltaTime));
        hudTrigger?.Refrash();
        hudManorObjects.Refrash();
        hudItems.Refrash();
        hudObjectInstance.Refrash();
    }

    /// <summary>The characters' displays are released by the warehouse, which is cleared next.</summary>
    public void Clear()
    {
        hudTrigger?.Release();
        // Lets the next InitHUDDataTrigger create a new one instead of using the released one.
        hudTrigger = null;
        hudManorObjects.Release();
        hudItems.Release();
        hudObjectInstance.Release();
        hudDatasHeap.Clear();
        petDatasHeap.Clear();
        hudDatasHeapValues.Clear();
    }

    /// <summary>
    /// Gives null for no character and for an unknown code alike, which the callers' null checks
    /// rely on.
    /// </summary>
    private HUDData? Find(Character? character) => character == null ? null : HeapOf(character).GetValueOrDefault(character.code);

    // Pets have no health, so they never show damage.
    private HUDData? FindFighter(Character character) => character.IsPet() ? null : Find(character);

    /// <summary>
    /// Since IsPet alone picks the dictionary, its answer must stay the same from AddHUD to
    /// RemoveHUD, or the entry isn't found.
    /// </summary>
    private Dictionary<ulong, HUDData> HeapOf(Character character) => character.IsPet() ? petDatasHeap : hudDatasHeap;
}
