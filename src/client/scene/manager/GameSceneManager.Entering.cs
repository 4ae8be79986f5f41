using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using Network.Messages;
using UniCinematic;

namespace Mirad;

public partial class GameSceneManager
{
    /// <summary>The light and fog of a scene that is shown instead of the map.</summary>
    public struct SceneEnvironmentSetting
    {
        public int ambientMode;
        public Color ambientLight, fogColor;
        public bool fog;
        public float fogStartDistance, fogEndDistance;
    }

    private SceneEnvironmentSetting m_dragonSceneSetting;

    /// <summary>The server has accepted the player on the map: sets its position, which completes the entry.</summary>
    public void EnterMapResult(float posX, float posZ, int line)
    {
        m_loadingFlag &= ~ELoadingStep.EnterMapResult;
        m_missedArrivals = 0;
        if (localPlayer is not { } player) return;
        if (TaskManager.Instance.TryGetTranslatePosition(out var destination))
            player.SetPosition(FuncExtend.GetTerrainPosition(destination), true);
        else if (TaskManager.Instance.NeedResetPosition() || m_isChangedSceneAsset)
            player.SetPosition(FuncExtend.GetTerrainPosition(new Vector2(posX, posZ)), true);

        if (!isLocalMode)
        {
            BattleUIManager.Instance.SetLine(line);
            if (m_mapSettingData?.ExcelMonster == 1) NetSender.Instance.SendRequestMoveTrigger([]);
        }
        if (player.IsOnMount()) player.SyncMountCamera();
        CameraManager.Instance.SetCameraTarget(player, true);
        player.InitPlayerDirection();
        CameraManager.Instance.cameraControl.OrNull()?.ImpletmentUpdate(Clock.Delta);
        Networker.Instance.SendMessage(new U2GS_requestFuncList());
        Networker.Instance.SendMessage(new U2GS_getGiftsReceived());
        // On the way into a map its walls and exits are not known yet.
        if (!IsOnTheWay) ForceLocalPlayerOutTrigger();
    }

    /// <summary>Shows the dragon scene instead of the map's own scenery.</summary>
    public void SwitchDragonSceneLevel()
    {
        if (m_sceneDragonRoot == null) return;
        m_sceneDragonRoot.GameObject.SetActive(true);
        LightingManager.Instance.SwitchSceneLightmapInfo(GameConfigManager.Instance.m_dragonLevelName, 0, 0);
        var weather = WeatherManager.Instance;
        weather.EnableSkyBox(false);
        weather.LendAir();
        weather.SetSceneAmbient(m_dragonSceneSetting.ambientLight, 1, m_dragonSceneSetting.ambientMode);
        weather.SetSceneFog(m_dragonSceneSetting.fogColor, m_dragonSceneSetting.fogStartDistance, m_dragonSceneSetting.fogEndDistance,
            m_dragonSceneSetting.fog);
    }

    public void SwitchDefaultSceneLevel()
    {
        if (m_sceneDragonRoot != null) m_sceneDragonRoot.GameObject.SetActive(false);
        var weather = WeatherManager.Instance;
        weather.EnableSkyBox(true);
        weather.TakeAirBack();
        weather.InitSceneWeatherEnvironmentSetting();
        if (CinematicManager.Instance.IsCinematicEnd()) LoadCinematic();
    }

    /// <summary>Offers the player an update of the game's assets, where a restart loses nothing.</summary>
    public void TryForceUpdateRes()
    {
        if (IsSkyCityScene) m_heartBeater?.TryForceUpdateRes();
    }
}
