/*
 * Builds the ring of career icons and selects careers on it. LoadCareerIcons creates a pair of
 * icons per career and places it in two slots, whose buttons call OnTap. A slot says where an icon
 * hangs, while a step says how far the ring is turned, in units of perRange; point2rotate and
 * rotate2point convert between them. A choice without animation sets the angle at once, while an
 * animated one goes to BeginTurn and is finished in OnLateFrame. The chosen career reaches the
 * script through Report.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// The careers on a ring that the player rotates. Each has two opposite slots of the ten; the ring stops with one of them
/// at angle 0 and reports that career to a script. Scripts use the members by name.
/// </summary>
public sealed partial class RotateSelf : Behaviour
{
    private const int Slots = 10, HalfTurn = Slots / 2, BeforeFirstCareer = 1000;
    private const float perRange = 360f / Slots;
    private const float SelectedScale = 1.23f;

    private static readonly int[] CareersInLists = [1002, 1003, 1004, 1001, 1005];
    private static GameObject? s_iconTemplate;

    // The growth of a selected icon; applied when icons are created.
    public static Curve? curve;
    public static Vector3 sizeFrom, sizeTo;
    public static float duration = 0.4f;

    /// <summary>Between these world positions, a slot grows to <see cref="bigSize"/>.</summary>
    public float x_min, x_max;

    public Vector3 bigSize = Vector3.One * 1.5f;
    public bool dragAble = true;
    public List<RectTransform> childs = [];

    [NotData] public Dictionary<int, CareerInfo> careerInfoList = [];
    [NotData] public int[] pointPos2career = [1004, 1003, 1002, 1001, 1005, 1004, 1003, 1002, 1001, 1005];
    /// <summary>
    /// Indexed by career minus 1000, giving the lower of the two slots: 1001 is in slot 3 and, five
    /// further, in slot 8. It has to agree with pointPos2career.
    /// </summary>
    [NotData] public int[] career2pointPos = [0, 3, 2, 1, 0, 4];

    /// <summary>Maps slots to the steps of the ring that bring them to angle 0, and back.</summary>
    [NotData] public int[] point2rotate = [0, 9, 8, 7, 6, 5, 4, 3, 2, 1], rotate2point = [0, 9, 8, 7, 6, 5, 4, 3, 2, 1];

    private LuaFunction? selectCallback, onBeginDragLuaCall, onEndDragLuaCall;

    /// <summary>If true, a tap reports its career immediately, instead of the end of the rotation.</summary>
    private bool callcb;

    public static void SetRotateData(Curve? ac, Vector3 from, Vector3 to, float dura) => (curve, sizeFrom, sizeTo, duration) = (ac, from, to, dura);

    public void SetSelectCallBack(LuaFunction? function) => Replace(ref selectCallback, function);

    public void SetBeginDragCallBack(LuaFunction? function) => Replace(ref onBeginDragLuaCall, function);

    public void SetEndDragCallBack(LuaFunction? function) => Replace(ref onEndDragLuaCall, function);

    /// <summary>
    /// Shows at the next SetRotate, which computes the scales of the slots.
    /// </summary>
    public void SetBigSize(float size) => bigSize = Vector3.One * size;

    /// <summary>
    /// An unknown career gives 0, which is also the index of 1002.
    /// </summary>
    public int GetCareerIndex(int career) => Math.Max(0, Array.IndexOf(CareersInLists, career));

    /// <summary>
    /// The cast turns a negative index into a huge number, so one comparison rejects both ends.
    /// </summary>
    public int GetIndexCareer(int index) => (uint)index < CareersInLists.Length ? CareersInLists[index] : 1004;

    public void LoadCareerIcons()
    {
        foreach (var career in CharacterSwitchData.Keys() ?? [])
        {
            // 0 hides the picture and keeps the ring from turning to the career, 1 opens it, and
            // another value shows the picture but answers a tap with the popup text.
            var open = CharacterSwitchData.Get(career)!.Open;
            var info = CreateCareerInfo();
            info.SetOpen(open == 1);
            info.SetRotateAble(open != 0);
            info.ShowLockImage(false);
            if (open != 0) info.SetTexture(career);
            else info.SetDefaulTexture();
            SetChild(career, info);
        }
    }

    public CareerInfo CreateCareerInfo()
    {
        var info = NewIcon();
        info.selfClone = NewIcon();
        return info;
    }

    /// <summary>
    /// Needs a pair from CreateCareerInfo, since both icons are placed, and a career that
    /// career2pointPos covers; 1006 would throw.
    /// </summary>
    public void SetChild(int careern, CareerInfo ci)
    {
        careerInfoList[careern] = ci;
        Place(ci, careern, FirstSlotOf(careern));
        Place(ci.selfClone!, careern, FirstSlotOf(careern) + HalfTurn);
    }

    public void SetCareerInfo(int career, bool islock, bool selectAble)
    {
        careerInfoList[career].SetRotateAble(selectAble);
        careerInfoList[career].ShowLockImage(islock);
    }

    public void SetCareerRedPoint(int career, bool isRed) => careerInfoList[career].SetRedPoint(isRed);

    public void UpdateActiveCareer()
    {
        // Without a local player this is null, which equals no career, so the marks are hidden.
        var own = GameSceneManager.Instance.localPlayer?.GetBaseProp<int>(CharacterBaseAttribute.Career);
        foreach (var (career, info) in careerInfoList) info.RefreshCareerActive(career == own);
    }

    /// <summary>Selects a career without rotating.</summary>
    public void SelectCareer(int career)
    {
        var slot = FirstSlotOf(career);
        (needrotate, powerWithdelta) = (0, 0);
        // The pending turn and inertia are cleared before this, or the next OnLateFrame would move
        // the ring away again.
        SetRotate(point2rotate[slot] * perRange);
        Report(career);
        // SetRotate has just sized the slots by position; this replaces those sizes so that only
        // the chosen slot is enlarged.
        foreach (var child in childs) child.LocalScale = Vector3.One;
        childs[slot].LocalScale = careerInfoList[career].tweensc.to;
        UnSelectAll();
        careerInfoList[career].Select();
        UpdateActiveCareer();
    }

    /// <summary>Rotates a slot to angle 0 in the shorter direction, unless the ring is already rotating to one.</summary>
    public void SelectItem(int index, bool anim)
    {
        if (needrotate != 0) return;
        if (anim)
        {
            BeginTurn(index);
            return;
        }
        SetRotate(point2rotate[index] * perRange);
        Report(pointPos2career[index]);
        childs[index].LocalScale = Vector3.One * SelectedScale;
    }

    private int FirstSlotOf(int career) => career2pointPos[career - BeforeFirstCareer];

    private int CareerAt(int step) => pointPos2career[rotate2point[step]];

    private static CareerInfo NewIcon()
    {
        if (s_iconTemplate == null)
        {
            s_iconTemplate = UIManager.Instance.SyncLoadUIPrefab("CareerIcon")
                ?? throw new InvalidOperationException("There is no template \"CareerIcon\".");
            // The template is shared by the rings and stays inactive; only its copies are switched
            // on.
            s_iconTemplate.SetActive(false);
        }
        var icon = Clone(s_iconTemplate);
        icon.SetActive(true);
        var info = new CareerInfo();
        info.SetContent(icon);
        return info;
    }

    private void Place(CareerInfo info, int career, int slot)
    {
        Common.KivoUtils.AddChild(childs[slot].GameObject, info.icon);
        var button = childs[slot].GameObject.GetOrAdd<Button>();
        // Without this, placing an icon in the same slot again would add a second handler, and one
        // tap would run OnTap twice.
        button.Clicked.Clear();
        button.Clicked.Add(() => OnTap(career, slot));
    }

    private void OnTap(int career, int slot)
    {
        if (selecting || needrotate != 0) return;
        var info = careerInfoList[career];
        if (!info.isOpen)
        {
            LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String0("BranchAuto1457"));
            return;
        }
        if (info.clickRotate)
        {
            // If the tapped career is already at angle 0, with this slot or the opposite one, its
            // mark stays.
            if (CareerAt(Step) != career) UnSelectAll();
            SelectItem(slot, anim: true);
            info.Select();
        }
        Report(career);
        // Turn runs later, in OnLateFrame, and reads this so as not to report the tapped career
        // again.
        callcb = true;
    }

    private void UnSelectAll()
    {
        foreach (var info in careerInfoList.Values) info.UnSelect();
    }

    private void Report(int career) => selectCallback?.Tell(career);

    private static void Replace(ref LuaFunction? held, LuaFunction? function)
    {
        // The ring owns the functions it holds and disposes of a replaced one. Setting the same
        // function again must not dispose of it, as it stays in use.
        if (!ReferenceEquals(held, function)) held?.Dispose();
        held = function;
    }
}
