using Common;
using VeRazov;

namespace Mirad;

/// <summary>Speech bubbles: short texts that follow a character or an object of the map for some seconds.</summary>
public sealed partial class PopDialogManager : Singleton<PopDialogManager>
{
    /// <summary>The number of bubbles that are kept between maps.</summary>
    public const int DefaultPopEntryCount = 5;

    /// <summary>The margins between text and background.</summary>
    public const int DefaultContentHeight = 40, DefaultContentWidth = 5;

    public static readonly Vector3 DefaultHeadPosition = new(0, 2.5f, 0);

    /// <summary>The height of a line of text, or of a row of names and bars, in metres.</summary>
    public static readonly Vector3 OffsetPosition = new(0, 0.14f, 0);

    private readonly List<EntryPopText> m_popTextInstances = [];
    private float m_maxShowTime = -1;

    public static Vector3 ImpossiblePosition => UIScene.ImpossiblePosition;

    public GameObject? popTextRoot => SinglePanelManger.Instance.popDialogPanel.OrNull()?.root;

    public override void Initialize()
    {
        GameSig.Scene.slot_CharacterRemove += OnCharacterRemove;
        if (globalSetupData.Get("BubbleTimeMax") is { } setting) m_maxShowTime = setting.Param / 1000f;
    }

    public override void Uninitialize()
    {
        GameSig.Scene.slot_CharacterRemove -= OnCharacterRemove;
        StopAll();
    }

    public void CreateEntryPopTextInstance()
    {
        for (var i = 0; i < DefaultPopEntryCount; i++) AddBubble();
    }

    /// <summary>Shows a bubble, reusing the speaker's current one. Null without a speaker or without the panel.</summary>
    /// <param name="showTime">In seconds; a negative value means the default.</param>
    public EntryPopText? TryGetFreeText(GameObject? owner, ulong code, string content, Color color, float showTime = -1)
    {
        if (owner == null || code == 0) return null;
        KivoUtils.SetActiveSelf(popTextRoot, true);
        var character = GameSceneManager.Instance.FindEntity(code) as Character;
        // A character's own object stays at the origin; only the model in it moves.
        if (character is not null && owner == character.gameObject && character.transform.OrNull() is { } model)
            owner = model.GameObject;
        // A speaker's current bubble is reused, because two at the same position would be unreadable. Objects of the map may share a code, and
        // characters change their models.
        if ((m_popTextInstances.Find(bubble => bubble.code == code && (character is not null || bubble.owner == owner))
            ?? m_popTextInstances.Find(static bubble => bubble.isFree) ?? AddBubble()) is not { } bubble) return null;
        (bubble.owner, bubble.code, bubble.time) = (owner, code, showTime < 0 ? m_maxShowTime : showTime);
        var lines = bubble.Write(content, color);
        bubble.headPosition = HeadOf(owner, character, lift: OffsetPosition * (lines * 0.5f));
        return bubble;
    }

    public void Update(float dt)
    {
        foreach (var bubble in m_popTextInstances)
        {
            if (!bubble.isFree) Safely.Run(static one => one.bubble.Update(one.dt), (bubble, dt));
        }
    }

    public void StopAll()
    {
        foreach (var bubble in m_popTextInstances) bubble.Free();
    }

    /// <summary>Ends all bubbles and destroys the additional ones.</summary>
    public void Sweep()
    {
        StopAll();
        while (m_popTextInstances.Count > DefaultPopEntryCount)
        {
            m_popTextInstances[0].UnInitialize();
            m_popTextInstances.RemoveAt(0);
        }
    }

    public void OnCharacterRemove(ulong code)
    {
        foreach (var bubble in m_popTextInstances)
        {
            if (bubble.code == code) bubble.Free();
        }
    }

    private EntryPopText? AddBubble()
    {
        var bubble = new EntryPopText();
        bubble.Initialize();
        if (bubble.transform == null) return null;
        m_popTextInstances.Add(bubble);
        return bubble;
    }

    private static Vector3 HeadOf(GameObject owner, Character? character, Vector3 lift)
    {
        var scale = owner.Transform.LocalScale.y;
        if (character is not null)
        {
            var body = character.BodyInfo;
            var top = body.center.y + Math.Max(body.radius, body.height / 2);
            return Vector3.Up * (top * scale) + lift + OffsetPosition * HUDDataManager.Instance.GetHUDCount(character);
        }
        return owner.Get<BoxCollider>() is { } box ? Vector3.Up * (box.Size.y * scale) : DefaultHeadPosition + lift;
    }
}
