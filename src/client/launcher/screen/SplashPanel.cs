using System.Collections;
using Tamsik.UpdateForm.Center;

namespace Launcher;

/// <summary>Two lines that an edition may show before anything else. The launcher's intro follows them.</summary>
public sealed class SplashPanel : Behaviour
{
    private const string PrefabPath = "Default/UI/UIRoot";
    private const string PanelPath = "Default/UI/Prefabs/UpdatePanel/SplashPanel";
    private const string MusicPath = "Default/Sound/SplashPanel_music";

    /// <summary>In seconds.</summary>
    private const float ShowTime = 2, FadeTime = 0.5f, LetterTime = 0.12f;

    /// <param name="isFirst">The lines are typed letter by letter, to music.</param>
    public static void showPanel(bool isFirst)
    {
        var root = GameObject.Find("UIRoot").OrNull() ?? UpdateCenter.LoadPrefabFromResources(PrefabPath, "UIRoot");
        if (root.OrNull()?.Transform.Find("NormalCanvas/Canvas") is not { } canvas || UpdateCenter.LoadPrefabFromResources(PanelPath, nameof(SplashPanel)) is not { } panel)
            return;
        UpdateCenter.AddChild(canvas, panel, -1);
        var splash = panel.Add<SplashPanel>();
        splash.StartTask(splash.Play(root!, isFirst));
    }

    private IEnumerator Play(GameObject root, bool isTyped)
    {
        Text[] lines = [Transform.Find("Text")!.Get<Text>()!, Transform.Find("Text2")!.Get<Text>()!];
        if (isTyped)
            yield return StartTask(Type(lines));
        yield return Wait.Seconds(ShowTime - FadeTime);
        var fading = GameObject.GetOrAdd<CanvasGroup>();
        for (var left = FadeTime; left > 0; left -= Clock.UnscaledDelta)
        {
            fading.Alpha = left / FadeTime;
            yield return null;
        }
        Destroy(root);
        Launcher.PlayVideo();
    }

    private IEnumerator Type(Text[] lines)
    {
        var texts = Array.ConvertAll(lines, line => line.Value);
        foreach (var line in lines)
            line.Value = "";
        GameObject.Add<SoundListener>();
        var player = GameObject.Add<SoundSource>();
        (player.Clip, player.Loop) = (PackagedResources.Load<SoundClip>(MusicPath), true);
        player.Play();
        foreach (var (line, text) in lines.Zip(texts))
        {
            for (var count = 1; count <= text.Length; count++)
            {
                yield return Wait.Seconds(LetterTime);
                line.Value = text[..count];
            }
        }
        player.Stop();
    }
}
