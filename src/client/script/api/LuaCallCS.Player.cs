using Common;
using VeRazov;

namespace Mirad;

/// <summary>Actions of the local player: scripted movement, flying, automatic combat, payments.</summary>
public static partial class LuaCallCS
{
    public delegate void CostCallDelegate(int code, int excost);

    /// <summary>The pending callback for the scripts' answer to a price check.</summary>
    public static CostCallDelegate? _CostCallFunc;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    private static LocalPlayer Self => Scene.localPlayer ?? throw new InvalidOperationException("There is no local player.");

    /// <param name="sceneObjID">The trigger that is activated on arrival; 0 for none.</param>
    /// <param name="isPlayVFX">Shows the effect for automatic movement.</param>
    public static void LocalPlayerMoveTo(Vector3 pos, int sceneObjID = 0, bool isPlayVFX = true)
    {
        var player = Self;
        // After the landing, the walk that the jump belongs to goes on.
        if (player.IsJumpState() && player.HasFlag(ECharacterFlag.PathFinding)) return;
        Scene.DestinationTriggerID = sceneObjID;
        PlayerControlManager.Instance.curMoveDestination = pos;
        // A player who can't walk at all, such as one in a car, isn't moved.
        if (!player.SetMoveTarget(new Vector2(pos.x, pos.z), End))
        {
            End();
            return;
        }
        player.SetFlag(ECharacterFlag.PathFinding, true);
        if (isPlayVFX) UIVFXManager.Instance.PlayPathFindingVFX();

        void End()
        {
            player.EndPathFinding();
            Scene.DestinationTriggerID = 0;
        }
    }

    private static Vector3 OnGround(float x, float y) => float.IsFinite(x + y)
        ? new Vector3(x, 0, y).GetTerrainPosition()
        : throw new ArgumentException($"({x}, {y}) is no place.");

    public static void tLocalPlayerMoveTo(float x, float y) => LocalPlayerMoveTo(OnGround(x, y));

    /// <summary>Moves in a straight line, without path finding. An automatic walk goes on from there.</summary>
    public static void LocalPlayerWriteMoveTo(float x, float y) => Self.MoveTo(OnGround(x, y), 0);

    /// <summary>An automatic walk goes on from there; <see cref="LocalPlayerStop"/> ends it.</summary>
    public static void LocalPlayerFlyTo(float x, float y)
    {
        var player = Self;
        if (player.IsDriven) return;
        var target = OnGround(x, y);
        player.PlayVFX("common/scene_disappear_01", true, player.transform);
        player.SetPosition(target, true);
        NetSender.Instance.SendRequestFlyMoveTo(player.position2d.x, player.position2d.y);
        CameraManager.Instance.SetCameraTarget(player, true);
    }

    /// <summary>Stops the automatic movement.</summary>
    public static void LocalPlayerStop()
    {
        if (Scene.localPlayer is not { } player) return;
        Scene.DestinationTriggerID = 0;
        player.StopWalk();
    }

    public static float GetLocalPlayerPosX() => Scene.localPlayer?.position2d.x ?? 0;
    public static float GetLocalPlayerPosY() => Scene.localPlayer?.position2d.y ?? 0;

    /// <summary>The position in pixels of the finger that is being handled. Outside of its listeners that of the first finger or the mouse.</summary>
    public static Vector3 GetCurrentPosition() =>
        EventSystem.Current?.Handled?.Position ?? (Input.TouchCount > 0 ? Input.GetTouch(0).Position : Input.MousePosition);

    public static void LocalPlayerEquipWing(int cfgid, bool on) => Scene.localPlayer?.EquipWithWing((uint)Math.Max(cfgid, 0), on);
    public static void SetAutoHostState(int state) => Self.AutoHostState = state;

    /// <param name="ai">The level of automatic combat: 1 off, 2 half, 3 full.</param>
    public static void SetAIControl(int ai) => PlayerController.m_inputer?.SetAIControl(ai, save: false);
    public static void SetControllerAIControl(int sid) => SetAIControl(sid);

    public static int GetCurrentSceneMapAI() => Scene.mapsettingData?.MapAi ?? 0;
    public static int GetCurrentSceneMapAI1_Type() => Scene.mapsettingData?.MapAi1_Type ?? 0;

    /// <summary>Shows a confirmation before leaving a map.</summary>
    public static void ChangeMap(int ctype, uint mapId) => BattleUIManager.Instance.ChangeMap((ExitType)ctype, mapId);

    public static bool CheckIsPlayerById(ulong playerId) => (int)CharacterUtils.GetCareer(playerId) == (int)ObjectType.Player;

    // Places of the love and wedding feature; all are in one row.

    public static bool LocalPlayerMoveToDatingTrigger() => GoTo(row => row.DateWithCPTrigger);
    public static bool LocalPlayerMoveToProposeMarriageTrigger() => GoTo(row => row.ProposeMarriageTrigger);
    public static bool LocalPlayerMoveToLoveTreeTrigger() => GoTo(row => row.LoveTreeTrigger);
    public static bool LocalPlayerMoveToLoveLockTrigger() => GoTo(row => row.LoveLockTrigger);
    public static bool LocalPlayerMoveToOrderFutureTrigger() => GoTo(row => row.OrderFutureTrigger);
    public static bool LocalPlayerMoveToWeddingTrigger() => GoTo(row => row.WeddingTrigger);

    private static bool GoTo(Func<LoveRomanceData, int> trigger) =>
        LoveRomanceData.Get(1) is { } row && Scene.LocalPlayerMoveToTrigger(trigger(row));

    public static bool LocalPlayerMoveToArtiNpcTrigger() =>
        GetGlobalSetupParam("FactionNPC", -1) is not -1 and var trigger && Scene.LocalPlayerMoveToTrigger(trigger);

    /// <summary>Checks with the scripts if the player can pay; they respond through <see cref="CheckCurrencyResultCall"/>.</summary>
    public static void CSCallCheckCurrencyEnough(int currencyType, int costCount, bool bShowNotice, CostCallDelegate costCallFunc)
    {
        _CostCallFunc = costCallFunc;
        ScriptTables.Tell("PlayerInfo", "CSCallCheckCurrencyEnough", currencyType, costCount, bShowNotice);
    }

    /// <param name="code">1 and 4 mean that the caller can continue, 2 that something is missing.</param>
    public static void CheckCurrencyResultCall(int code, int excost)
    {
        var waiting = _CostCallFunc;
        _CostCallFunc = null;
        waiting?.Invoke(code, excost);
    }
}
