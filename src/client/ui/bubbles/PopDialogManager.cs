using Common;
using VeRazov;

namespace Mirad;

/// <summary>Speech bubbles: short texts that follow a character or a thing of the map for a while.</summary>
public sealed partial class PopDialogManager : Singleton<PopDialogManager>
{
    /// <summary>The bubbles that are kept between maps.</summary>
    public const int DefaultPopEntryCount = 5;

    /// <summary>What the background adds to the size of the text.</summary>
    public const int DefaultContentHeight = 40, DefaultContentWidth = 5;

    public static readonly Vector3 DefaultHeadPosition = new(0, 2.5f, 0);

    /// <summary>The height in the world of one line of text, or of one row of names and bars.</summary>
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

    /// <summary>Shows a bubble; the speaker's own, when it still has one. Null when there is nobody to say it, or no panel to show it on.</summary>
    /// <param name="showTime">In seconds; a negative time stands for the usual one.</param>
    public EntryPopText? TryGetFreeText(GameObject? owner, ulong code, string content, Color color, float showTime = -1)
    {
        if (owner == null || code == 0) return null;
        KivoUtils.SetActiveSelf(popTextRoot, true);
        // Who speaks again before the first bubble has ended goes on in it: two at one spot could not be read.
        if ((m_popTextInstances.Find(bubble => bubble.code == code) ?? m_popTextInstances.Find(static bubble => bubble.isFree) ?? AddBubble())
            is not { } bubble) return null;
        var character = GameSceneManager.Instance.FindEntity(code) as Character;
        // A character's own object stays at the origin: it is the model in it that moves.
        if (character is not null && owner == character.gameObject && character.transform.OrNull() is { } model)
            owner = model.GameObject;
        (bubble.owner, bubble.code, bubble.time) = (owner, code, showTime < 0 ? m_maxShowTime : showTime);
        var lines = bubble.Write(content, color);
        bubble.headPosition = HeadOf(owner, character, lift: OffsetPosition * (lines * 0.5f));
        return bubble;
    }

    public void Update(float dt)
    {
        foreach (var bubble in m_popTextInstances)
        {
            if (!bubble.isFree) bubble.Update(dt);
        }
    }

    public void StopAll()
    {
        foreach (var bubble in m_popTextInstances) bubble.Free();
    }

    /// <summary>Ends all bubbles and destroys those that a crowd has added.</summary>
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
