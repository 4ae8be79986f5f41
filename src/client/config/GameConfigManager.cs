using Common;

namespace Mirad;

/// <summary>The service that authenticates the player: the game's own login server, or a publisher's.</summary>
public enum LOGIN_TYPE
{
    NORMAL = 1,
    SDK = 2,
}

/// <summary>
/// Tuning values for the game's presentation. They are set by the template "GameConfig/GameConfig"; the values here are the defaults.
/// </summary>
public sealed class GameConfigManager : Behaviour
{
    public const float Camera_DefaultShakeTime = 0.2f;
    public const float Camera_DefaultShakePower = 1;
    private const string TemplatePath = "GameConfig/GameConfig";
    private const string ObjectName = "[GameConfigManager]";

    private static GameConfigManager? m_instance;
    private static LOGIN_TYPE m_loginType = LOGIN_TYPE.NORMAL;

    // Camera shakes of scene events.
    public Curve[]? m_cameraSceneShakeCurve;
    // Camera shakes by id.
    public Curve[]? m_cameraShakeCurve;
    // Death and hit drop motion of characters.
    public Curve[]? m_deadCurve;
    // Fallback of GetShakeCurve.
    public Curve m_cameraDefaultShakeCurve = Flat((0, 1), (0.2f, -1), (0.3f, 1), (0.4f, -1), (0.5f, 1), (0.6f, -1), (0.7f, 1), (0.8f, -1), (0.9f, 1),
        (1, -1));
    // Default shake strength.
    public float m_cameraShakePower = 1;
    // Default shake time, seconds.
    public float m_cameraShakeTime = 0.2f;
    // Shake parameters of opening a chest, comma-separated.
    public string OpenChestShakeParam = "2,0.5,0.5,10";
    // Overhead number animation.
    public Curve[]? m_hudFontCurves_HitBoss_1;
    public Curve[]? m_hudFontCurves_HitBoss_2;
    public Curve[]? m_hudFontCurves_1;
    public Curve[]? m_hudFontCurves_2;
    public Curve[]? m_hudFontCurves_3;
    public Curve[]? m_hudFontCurves_4;
    public Curve[]? m_hudFontCurves_5;
    public Curve[]? m_hudFontCurves_6;
    public Curve[]? m_hudFontCurves_7;
    public Curve[]? m_hudFontCurves_8;
    public Curve[]? m_hudFontCurves_9;
    public Curve[]? m_hudFontCurves_12;
    public Curve[]? m_hudFontCurves_HitBoss_13;
    public Curve[]? m_hudFontCurves_14;
    public Curve[]? m_hudFontCurves_15;
    public Curve[]? m_hudFontCurves_16;
    public Curve[]? m_hudFontCurves_17;
    // Boss bar text animation.
    public Curve[]? m_BossUITextCurve;
    // Target bar hit animation.
    public Curve[]? m_TargetUIHit;
    // Battle tip buff icon motion.
    public Curve[]? m_BuffIconCurve;
    // Battle tip gold icon motion.
    public Curve[]? m_GoldIconCurve;
    // Interface character camera, x.
    public Curve m_uiCharacterCameraXCurve = new();
    // Interface character camera, y.
    public Curve m_uiCharacterCameraYCurve = new();
    // Interface character camera, z.
    public Curve m_uiCharacterCameraZCurve = new();
    // Interface character camera, rotation x.
    public Curve m_uiCharacterCameraRXCurve = new();
    // Interface character camera, rotation y.
    public Curve m_uiCharacterCameraRYCurve = new();
    // Game-end camera move on a win.
    public Curve WinHorizontalCurve = new();
    // Game-end camera move on a time-out.
    public Curve TimeOutHorizontalCurve = new();
    // Game-end camera move on a death.
    public Curve DeathHorizontalCurve = new();
    // Achievement title effect, offset.
    public Curve AchiTitleOffset = new();
    // Achievement title effect, alpha.
    public Curve AchiTitleAlpha = new();
    // Frames of a character fade.
    public int MaxFadeFrame = 5;
    // Hit blink of characters.
    public Curve BlinkCurve = Flat((0, 1), (0.2f, 5), (0.5f, 1), (1, 1));
    // Monster hit shake time, seconds.
    public float m_monsterShakeTime = 0.2f;
    // Monster hit shake.
    public Curve m_monserShakeCurve = Flat((0, 0), (0.1f, 0.1f), (0.2f, 0));
    // Drop flight.
    public Curve m_itemDropCurve = Flat((0, 0), (0.1f, 0.1f), (0.2f, 0));
    // Drop spacing.
    public float m_dropItemSize = 1;
    // Pause between drops, seconds.
    public float m_itemDropTimeWait = 0.02f;
    // Shortest drop flight, seconds.
    public float m_itemDropTimeMin = 0.5f;
    // Longest drop flight, seconds.
    public float m_itemDropTimeMax = 2;
    // Drop throw strength.
    public float m_itemDropPower = 10;
    // Pick-up flight speed.
    public float m_itemPickUpSpeed = 10;
    // Delay of automatic pick-up, seconds.
    public float AutoPickUpTime = 5;
    // The same at the end of a battle.
    public float GameEndAutoPickUpTime = 2;
    // Level name of the dragon map.
    public string m_dragonLevelName = "tianshen";
    // Level name of the idle (on-hook) map.
    public string m_onHookLevelName = "guaji";
    // Frame-rate target, high-performance devices.
    public int m_targetFPS = 25;
    // Frame-rate target, other devices.
    public int m_lowPerformaceTargetFPS = 22;
    // Frame-rate target at detail level 1, high-performance devices.
    public int m_targetLod1FPS = 25;
    // The same, other devices.
    public int m_lowPerformaceLod1TargetFPS = 22;
    // Frame-rate target while paused.
    public int m_applicationPausedTargetFPS = 2;
    // Fade of a frame freeze, seconds.
    public float m_frameFreezeFadeTime = 0.05f;
    // Frame-rate target while the client runs the fight.
    public int m_aiHostimeFPS = 18;
    // Most objects created from bundles at a time, high-performance devices.
    public int m_maxCreateFromBundleNumByHighPerformance = 3;
    // The same, other devices.
    public int m_maxCreateFromBundleNumByDefault = 1;
    // Follower distance, lower bound.
    public float followMinDistance = 5;
    // Follower distance, upper bound.
    public float followMaxDistance = 12;
    // Card animation.
    public Curve mCardAnimCurve1 = new();
    public Curve mCardAnimCurve2 = new();
    // Card animation speed.
    public float mCardAnimSpeed = 0.1f;
    // Thunder light intensity.
    public Curve[]? m_thunderIntensityCurve;
    // Rim colour of enemies.
    public Color EnemyRimColor = Color.White;
    // Rim colour of friends.
    public Color FriendRimColor = Color.Red;
    // Screen effect of a boss.
    public string BossFeature = "";
    // Screen effect at the end of a battle.
    public string GameEndFeature = "";
    // Normal screen effect.
    public string NormalFeature = "";
    // Special screen effect.
    public string SpecFeature = "";
    // Rate at which scene objects are hidden.
    public float m_hideObjectRate = 0.02f;
    // Overhead display delay, seconds.
    public float m_HudDelayTime = 1;
    // Shadow strength.
    public float shadowValue = 0.4f;
    // Shadow direction, pitch, degrees.
    public float shadowPitchOff = 15;
    // Shadow direction, yaw, degrees.
    public float shadowYawOff = 320;
    // Shadow direction, roll, degrees.
    public float shadowRollOff = 331;
    // Shadow camera size.
    public float shadowCameraSize = 4;
    // Scale of the fast shadow.
    public float globelFastShadowScale = 1.2f;
    // Light direction, pitch, degrees.
    public float lightPitchOff = 42;
    // Light direction, yaw, degrees.
    public float lightYawOff = 45;
    // Light direction, roll, degrees.
    public float lightRollOff = 200;
    // Particle budget of character slot effects.
    public int CharacterSlotParticle = 1;
    // Particle budget of character skill effects.
    public int CharacterSkillParticle = 1;
    // Particle budget of dynamic blockers.
    public int DynamicBlockerParticle = 3;
    // Particle budget of scene effects.
    public int SceneVfxParticle = 3;
    // Intensity of the common light.
    public float tongyonglightIntensity = 0.2f;
    // Distance within which overhead displays show.
    public float hudVisualDistance = 400;
    // Swipe light curve.
    public Curve SwipeCurve_1004 = new();
    // Swipe light curves.
    public Curve[]? SwipeLightCurves;
    // Bundle count limit.
    public int maxBundle = 80;
    // Overhead emoji animation.
    public Curve emojiCurve = new();
    // Rim-light colour.
    public Color m_rimColor = Color.White;
    // Rim-light power.
    public float m_rimLightPower = 4;
    // Rim-light intensity.
    public float m_rimLightIntensity = 2;
    // Guide image scale, start.
    public float scaleBegin = 5;
    // Guide image scale, end.
    public float scaleEnd = 1;
    // Guide image scale speed.
    public float scaleSpeed = 1;
    // Teleport wiggle size.
    public float wiggleMaxSize = 20;
    // Teleport wiggle intensity.
    public float wiggleMaxIntensity = 6;
    // Teleport wiggle frames.
    public int wiggleFrameTime = 40;
    // Avatar scale effect in cinematics.
    public Curve m_avatarScaleEffectCurve = new();
    // Avatar highlight effect.
    public Curve m_avatarHighLightEffectCurve = new();
    // Seconds between memory collections while the client runs the fight.
    public float m_aiHostSceneGCIntervalTime = 30;

    public static GameConfigManager Instance
    {
        get
        {
            if (m_instance == null) m_instance = Make();
            return m_instance;
        }
    }

    // The defaults are enough for a playable game, so a missing template is only logged.
    private static GameConfigManager Make()
    {
        GameObject? made = null;
        if (ClientProxy.UseSkillEditor) made = GameObject.Find(ObjectName);
        else if (ResourcesManager.sharedInstance.SyncLoadAsset(TemplatePath, ".prefab") is GameObject template) made = EngineObject.Clone(template);
        else Log.Warning($"{TemplatePath} is missing; the tuning values are the built-in ones.");
        if (made == null) made = new GameObject(ObjectName);
        made.Name = ObjectName;
        made.Transform.SetParent(Root.ProgramRoot, false);
        return made.RequireComponent<GameConfigManager>();
    }

    public LOGIN_TYPE loginType
    {
        get => m_loginType;
        set => m_loginType = value;
    }

    public bool IsQRVNVersion() => false;
    public bool IsIOSCloneVersion => false;

    /// <summary>The camera shake with that id, or the default one.</summary>
    public Curve GetShakeCurve(int id) => Pick(m_cameraShakeCurve, id) ?? m_cameraDefaultShakeCurve;

    public Curve? GetThunderIntensityCurve(int id) => Pick(m_thunderIntensityCurve, id);

    private static Curve? Pick(Curve[]? curves, int id) => curves != null && id >= 0 && id < curves.Length ? curves[id] : null;

    private static Curve Flat(params (float Time, float Value)[] keys) => new([.. keys.Select(key => new CurveKey(key.Time, key.Value))]);
}
