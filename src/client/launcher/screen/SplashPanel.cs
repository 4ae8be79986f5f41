using Tamsik.UpdateForm.Center;

namespace Launcher;

/// <summary>Two lines of text that an edition may show before the launcher's intro.</summary>
public sealed class SplashPanel : Behaviour
{
    private const string PrefabPath = UpdateCenter.MyUIRootPath;
    private const string PanelPath = "Default/UI/Prefabs/UpdatePanel/SplashPanel";
    private const string MusicPath = "Default/Sound/SplashPanel_music";

    /// <summary>In seconds.</summary>
    private const float ShowTime = 2, FadeTime = 0.5f, LetterTime = 0.12f;

    private static GameObject? root;

    private Text mText = null!, mText2 = null!;
    private string mTextString = "", mTextString2 = "";

    /// <summary>The number of visible letters of each line.</summary>
    private int count, count2;

    /// <summary>Seconds since the last letter.</summary>
    private float mTime;

    private SoundSource? player;
    private bool isFirstPlay;

    private bool IsTyping => isFirstPlay && (count < mTextString.Length || count2 < mTextString2.Length);

    /// <param name="isFirst">Types the lines letter by letter, with music.</param>
    public static void showPanel(bool isFirst)
    {
        root = GameObject.Find("UIRoot").OrNull() ?? UpdateCenter.LoadPrefabFromResources(PrefabPath, "UIRoot");
        if (root.OrNull()?.Transform.Find("NormalCanvas/Canvas") is not { } canvas) return;
        if (UpdateCenter.LoadPrefabFromResources(PanelPath, nameof(SplashPanel)) is not { } panel) return;
        UpdateCenter.AddChild(canvas, panel, -1, "");
        panel.Add<SplashPanel>().Begin(isFirst);
    }

    protected override void OnFrame()
    {
        mTime += Clock.UnscaledDelta;
        if (IsTyping)
            TypeLetter();
        else if (mTime <= ShowTime)
            GameObject.GetOrAdd<CanvasGroup>().Alpha = Numbers.Clamp01((ShowTime - mTime) / FadeTime);
        else
        {
            Enabled = false;
            Destroy(root);
            Launcher.PlayVideo();
        }
    }

    private void Begin(bool isFirst)
    {
        (mText, mText2) = (Transform.Find("Text")!.Get<Text>()!, Transform.Find("Text2")!.Get<Text>()!);
        isFirstPlay = isFirst;
        if (!isFirst) return;
        (mTextString, mTextString2, mText.Value, mText2.Value) = (mText.Value, mText2.Value, "", "");
        GameObject.Add<SoundListener>();
        player = GameObject.Add<SoundSource>();
        (player.Clip, player.Loop) = (PackagedResources.Load<SoundClip>(MusicPath), true);
    }

    private void TypeLetter()
    {
        if (mTime <= LetterTime) return;
        mTime = 0;
        if (count + count2 == 0) player!.Play();
        if (count < mTextString.Length)
            mText.Value = mTextString[..++count];
        else
            mText2.Value = mTextString2[..++count2];
        if (!IsTyping) player!.Stop();
    }
}
