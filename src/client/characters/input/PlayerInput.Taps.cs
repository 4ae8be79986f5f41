/*
 * Handles each touch in two halves. When a finger comes down, it is first tested against the UI;
 * only if it misses is a ray sent into the world, which selects monsters, collections and dropped
 * items at once. A remote player hit in a city is only remembered, and the script panel for that
 * player opens when a finger is lifted. Both halves share m_hitRemotePlayer, m_isTouchOnUI and the
 * hit fields of the control pad, which the lifting half clears.
 */
using Mirad;

namespace VeRazov;

/// <summary>Selecting objects in the world by touch, and touches on the UI.</summary>
public sealed partial class PlayerInput
{
    private const float DropReach = 0.5f;
    private const float PickDistance = 1000;

    private Player? m_hitRemotePlayer;
    private bool m_isShowRPPanel;
    private bool m_isTouchOnUI;
    private bool m_isLuaFuncInit;
    /// <summary>
    /// The first two come from SetLuaCallback and the last from Initialize; each may be null, and
    /// then its call is skipped.
    /// </summary>
    private LuaFunction? m_showRPPanel, m_hideRPPanel, m_ResetMainMenuPanel;

    /// <summary>Registers the touch handlers, replacing any others.</summary>
    public void SetGameFingerAction()
    {
        Gestures.Tap = null;
        Gestures.FingerUp = OnFingerUp;
        Gestures.FingerDown = OnFingerDown;
    }

    /// <summary>Stores the functions that show and hide the actions for another player. Only the first call has an effect.</summary>
    public void SetLuaCallback(string path)
    {
        if (m_isLuaFuncInit) return;
        // Set before the module is loaded, so a load that yields no table isn't tried again and
        // both functions stay null.
        m_isLuaFuncInit = true;
        var module = LuaScriptManager.GetInstance().RunLua(path) as LuaTable;
        m_showRPPanel = module?.Get<LuaFunction>("initHeadPanel");
        m_hideRPPanel = module?.Get<LuaFunction>("hideHeadPanel");
    }

    private void OnFingerDown(int finger, Vector2 screen)
    {
        m_isTouchOnUI = CheckHitUI(finger);
        if (m_isTouchOnUI)
        {
            if (m_controlPad.OrNull()?.hitUIObject.OrNull() is not { } pressed) return;
            if (pressed.Tag == "UI_ClickEffect") UIClickEffect.Instance.OnFingerDown(pressed.Get<RectTransform>());
            CheckControlButton(pressed);
            return;
        }
        // The touch missed the UI, but while clicks are limited it is marked as a UI touch, so
        // that lifting the finger doesn't reset the main menu. The world is still tested below.
        m_isTouchOnUI = CSGuideManager.Instance.LimitClick;
        var camera = CameraManager.Instance.mainCamera;
        // A full-screen view switches the camera off, and what nobody sees can't be tapped.
        if (camera == null || !camera.IsActiveAndEnabled) return;
        var ray = camera.ScreenToRay(screen);
        // None of these tests ends the others, so one touch can select a monster and a dropped
        // item behind it.
        CheckHitRemotePlayer(ray);
        CheckHitMonster(ray);
        CheckHitCollection(ray);
        CheckHitDropItem(ray);
    }

    /// <summary>While the UI ignores input, every finger counts as being on the UI.</summary>
    private bool CheckHitUI(int finger)
    {
        InitControlPad();
        if (m_controlPad == null) return false;
        // The widget test stands first so that it runs even while the UI ignores input. In that
        // case isHitUI can be true with no pressed object, and OnFingerDown then returns without
        // doing anything.
        m_controlPad.isHitUI = UIClickEffect.Instance.CheckHitUI(finger, out var pressed) || !UIManager.Instance.processEvents;
        m_controlPad.hitUIObject = pressed;
        return m_controlPad.isHitUI;
    }

    private void CheckControlButton(GameObject pressed)
    {
        if (m_owner is not { } player || m_controlPad.OrNull()?.GetControlButton(pressed) is not { buttonType: ControlPadInput.ESlotType.Mount }
            || !UIManager.Instance.CheckCanClick())
            return;
        var mount = !player.IsOnMount();
        // Only mounting is refused, in battle or while transformed; dismounting goes through.
        if (mount && (player.IsBattleState || player.TransformID != 0))
            LuaConfigManager.Instance.ShowPopupText(TextManager.Instance.GetStringByName("Mount_text29"));
        else if (GameSceneManager.Instance.isLocalMode) player.SyncMountState(mount ? 1 : 0);
        else NetSender.Instance.SendMountChangeStatus(mount);
    }

    private void CheckHitRemotePlayer(Ray ray)
    {
        // In a city, remote players come before robots, and a miss keeps the earlier hit, so a
        // second finger on empty ground doesn't discard the first one's player. On the Heavy map
        // only dead teammates can be hit, and they are selected immediately.
        var scene = GameSceneManager.Instance;
        if (scene.IsCityScene) m_hitRemotePlayer = (FindHit(scene.remotePlayers, ray) ?? FindHit(scene.robotEntitys, ray)) as Player
            ?? m_hitRemotePlayer;
        else if (scene.currentMapAI == EMapAI.Heavy && m_owner is { } player)
            FindHit(scene.remotePlayers, ray, other => other.IsDead() && CombatUtils.GetRelation(player, other) == (int)Force.Team)?.OnSelect(false);
    }

    private static void CheckHitMonster(Ray ray) => FindHit(GameSceneManager.Instance.monsters, ray)?.OnSelect(false);

    private static void CheckHitCollection(Ray ray) => FindHit(GameSceneManager.Instance.collections, ray)?.OnSelect(false);

    /// <summary>
    /// Returns the first hit in list order, which need not be the one nearest to the camera.
    /// Without a filter, each rendered character counts.
    /// </summary>
    private static Character? FindHit(List<Character> characters, Ray ray, Predicate<Character>? counts = null) =>
        characters.Find(character => character.HasFlag(ECharacterFlag.Render) && counts?.Invoke(character) != false && character.IntersectRay(ray));

    private static void CheckHitDropItem(Ray ray)
    {
        // Items are found by their distance from the touched terrain point, not by the ray itself:
        // one lying 0.4 away is picked, one 0.6 away isn't.
        if (!Physics.Cast(ray, PickDistance, LayerUtils.TerrainPath_Mask, out var hit)) return;
        GameSceneManager.Instance.dropItems
            .Find(item => item.HasFlag(ECharacterFlag.Render) && Vector3.Distance(item.position, hit.Point) <= DropReach)?.OnSelect(false);
    }

    private void OnFingerUp(int finger, Vector2 screen, float held)
    {
        UIClickEffect.Instance.OnFingerUp();
        var tapped = m_hitRemotePlayer;
        // Also when that player has left: the pooled object becomes another one.
        m_hitRemotePlayer = null;
        // A code of 0 counts as no player, so it closes an open panel just as a touch elsewhere
        // does.
        if (tapped is { code: not 0 })
        {
            if (m_showRPPanel != null)
            {
                m_showRPPanel.Tell(tapped.code);
                m_isShowRPPanel = true;
            }
        }
        else if (m_isShowRPPanel)
        {
            m_hideRPPanel?.Tell();
            m_isShowRPPanel = false;
        }
        if (m_controlPad == null) return;
        // The menu stays as it is while the pad's finger is down. m_isTouchOnUI belongs to the
        // finger that came down last, whichever one is lifted now.
        if (!m_controlPad.isHitScreen && !m_isTouchOnUI) m_ResetMainMenuPanel?.Tell();
        m_controlPad.isHitUI = false;
        m_controlPad.hitUIObject = null;
    }
}
