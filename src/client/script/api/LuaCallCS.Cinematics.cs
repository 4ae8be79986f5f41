using Common;
using UniCinematic;
using VeRazov;

namespace Mirad;

/// <summary>Cinematics.</summary>
public static partial class LuaCallCS
{
    private const int PanelsBehindCinematics = 20;

    /// <summary>Plays a cinematic that belongs to another map.</summary>
    public static void PlayCinematicLoadCheck(
        string? cinematicPath, string name, LuaFunction? endCall, bool isCanSkip = true, string? noClosePrefab = "", float time = 0)
    {
        if (string.IsNullOrEmpty(cinematicPath))
        {
            endCall?.Tell();
            return;
        }
        var file = ResourcesUtils.GetAssetRealPath($"Cinematics/{cinematicPath}.byte");
        if (CinematicManager.Instance.LoadCinematic(file))
        {
            PlayCinematic(name, endCall, time, isCanSkip, noClosePrefab);
            return;
        }
        ULogFile.sharedInstance.LogError("Error：剧情动画读取出错!!! " + file); // "Reading the cinematic failed"
        // Callers that wait for its end must not wait forever.
        endCall?.Tell();
    }

    /// <param name="endCall">Called immediately if there is no such cinematic.</param>
    /// <param name="time">The start time in whole seconds.</param>
    /// <param name="noClosePrefab">Contains the names of the panels that stay open; null for none.</param>
    public static void PlayCinematic(string name, LuaFunction? endCall, float time = 0, bool isCanSkip = true, string? noClosePrefab = "")
    {
        var cinematics = CinematicManager.Instance;
        UIScene? dialogue = null;
        CinematicClipData? clip = null;
        if (cinematics.InitCinematic(name, Start, End, pushCurrentCinematic: true))
        {
            clip = cinematics.currentCinematicClip!;
            clip.scriptEnd = endCall;
            cinematics.StartCinematic(-1, canSkip: true);
            GameSceneManager.Instance.SetCutsceneType(GameSceneManager.ECutSceneType.Cinematic);
            // A cinematic has its own frame rate, independent of the game's.
            if (time > 0) cinematics.UpdateCinematic(Clock.Delta, CinematicObject.DefaultFps * (int)time, time);
        }
        else endCall?.Tell();
        // Only a running cinematic removes the skip button again, so it isn't shown without one.
        if (cinematics.IsCinematicEnd() || SinglePanelManger.Instance.cinematicPanel.OrNull() is not { } panel) return;
        if (isCanSkip) panel.EnableSkip();
        else panel.DisableSkip();

        void Start()
        {
            if (!cinematics.IsCurrentCinematicLoop()) GameSceneManager.Instance.StopCharactersCinematic();
            GameSceneManager.StopStorySounds();
            if (UIManager.Instance.FindUISceneByName(DialogueAction.Panel) is { active: true } open) dialogue = open;
            UIManager.Instance.ClearScreen(Holder.Cinematic, PanelsBehindCinematics, true, noClosePrefab ?? "");
        }

        void End()
        {
            GameSceneManager.GiveScreenBack();
            if (GameSceneManager.Instance.IsTalking) dialogue.OrNull()?.ShowUIScene();
            // A script that has begun it again has taken this one's place.
            if (clip!.scriptEnd == endCall) endCall?.Tell();
        }
    }

    public static void PlayPrivateCinematic(Character? charater, string cineamticFile, string cinematicName, LuaFunction? endCall)
    {
        if (charater == null) return;
        // The model's panel has closed meanwhile.
        if (charater.gameObject == null)
        {
            endCall?.Tell();
            return;
        }
        GameSceneManager.Instance.ClosePhotoPanel();
        charater.InitPrivateCinematic(cineamticFile);
        if (!charater.PlayCinematic(cinematicName, null, () => endCall?.Tell(), cameraBindHost: false))
        {
            endCall?.Tell();
            return;
        }
        // Applies the first frame before anything is drawn.
        charater.Update(Clock.Delta);
    }

    public static void PlayDatingCinematic()
    {
        var scene = GameSceneManager.Instance;
        if (!scene.IsDatingScene) return;
        scene.StartCinematicBefore(scene.DatingReady, scene.mapsettingData?.EnterCinematicName);
        SinglePanelManger.Instance.cinematicPanel.OrNull()?.DisableSkip();
    }

    public static bool IsCinematicEndByName(string? name) => string.IsNullOrEmpty(name) || CinematicManager.Instance.IsCinematicEnd(name);

    /// <summary>Also ends a loop that a script has started; those of the map are mere scenery, and go on.</summary>
    public static void EndCurrentCinematic() => CinematicManager.Instance.EndCinematic(UIManager.Instance.ScreenHold.IsHeldBy(Holder.Cinematic));

    /// <summary>The cinematic for an item in the current situation, or an empty string.</summary>
    public static string CheckItemCinematic(int itemid, short uiType)
    {
        var scene = GameSceneManager.Instance;
        if (ItemCinematicsData.Get(itemid) is not { } row || row.PlayUI != uiType || scene.localPlayer is not { } player) return "";
        var isHere = row.MapLimit == 0 ? scene.currentMapAI == EMapAI.MainCity : row.MapLimit == scene.mapId;
        if (player.Level > row.PlayLevelMax || !isHere) return "";
        var isNear = row.AreaLimit is not [var x, var z, var reach, ..]
            || new Rect(x - reach, z - reach, 2 * reach, 2 * reach).Contains(player.position2d);
        return isNear ? row.ItemCinematics ?? "" : "";
    }
}
