using System.Globalization;
using Mirad;

namespace Common;

/// <summary>Colours, sprites, materials, and the voice of a model.</summary>
public static partial class KivoUtils
{
    // The indices of red, green, blue and alpha in a colour of a design table. Scripts may change them.
    public static int COLOR_INDEX_R = 0;
    public static int COLOR_INDEX_G = 1;
    public static int COLOR_INDEX_B = 2;
    public static int COLOR_INDEX_A = 3;

    private const int FirstPlayerModel = 1_110_000;
    private const int LastPlayerModel = 1_139_999;

    // The voice line is compared too, since the source is reused for other sounds afterwards.
    private static (SoundSource? Source, string Line) _modelShowSound;

    public static int ParseInt(string? text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;

    /// <summary>A colour with components from 0 to 255; null if the list is too short.</summary>
    public static Color? ParseColor(List<short>? list) => list?.Count > COLOR_INDEX_B
        ? new Color(list[COLOR_INDEX_R] / 255f, list[COLOR_INDEX_G] / 255f, list[COLOR_INDEX_B] / 255f, 1)
        : null;

    public static Color? ParseColorWithAlpha(List<short>? list) => list?.Count > COLOR_INDEX_A
        ? new Color(list[COLOR_INDEX_R] / 255f, list[COLOR_INDEX_G] / 255f, list[COLOR_INDEX_B] / 255f, list[COLOR_INDEX_A] / 255f)
        : null;

    /// <summary>A colour such as "255|128|0"; white for anything shorter.</summary>
    public static Color ParseColor(string? text)
    {
        var parts = (text ?? "").Split('|');
        return parts.Length > COLOR_INDEX_B ? new Color(Part(COLOR_INDEX_R), Part(COLOR_INDEX_G), Part(COLOR_INDEX_B), 1) : Color.White;

        float Part(int index) => int.TryParse(parts[index], NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value / 255f : 1;
    }

    /// <summary>Removes the clipping by scroll areas from every effect below the object.</summary>
    public static void ClearMaskMaterial(GameObject? o)
    {
        if (o == null) return;
        foreach (var renderer in o.GetAllInChildren<Renderer>(true))
        {
            var material = renderer.Material;
            if (material != null && material.HasProperty(MaterialManager.ShaderPropId_VFXType))
                material.Set(MaterialManager.ShaderPropId_VFXType, -1);
        }
    }

    public static void SetGraphicGrey(Graphic? graphic)
    {
        if (graphic != null) MaterialManager.Instance.TryModifyMaskableGraphicMaterialGrey(graphic);
    }

    public static void SetGraphicNormal(Graphic? graphic)
    {
        if (graphic != null) MaterialManager.Instance.TryModifyMaskableGraphicMaterialDefault(graphic);
    }

    public static Sprite? LoadSprite(string name) => SpriteLoader.CreateSprite(name, true);

    public static void ReleaseSprite(Sprite? sprite)
    {
        if (sprite != null) SpriteLoader.ReleaseSprite(sprite);
    }

    /// <summary>Plays one of the model's voice lines, unless another one is playing.</summary>
    public static void PlayShowSoundByModelID(int modelId)
    {
        if (CSGuideManager.Instance.IsSpeaking() || SFXManager.Instance.IsPlaySoundByPrefix("jq_")) return;
        if (ModelData.Get(modelId) is not { } model) return;
        var lines = (model.Speak_1 ?? "").Split('|');
        if (lines is [""])
        {
            // The voice of players' models depends on their career.
            if (modelId is >= FirstPlayerModel and <= LastPlayerModel)
                LuaCallCS.PlayUISoundByCareer(modelId / 10000 + 893);
            return;
        }
        var line = lines[Dice.Range(0, lines.Length)];
        if (line != "" && _modelShowSound is ({ Clip: { } playing, IsPlaying: true } source, var last)
            && last.Contains(playing.Name, StringComparison.Ordinal))
        {
            if (lines.Any(l => l.Contains(playing.Name, StringComparison.Ordinal))) return;
            source.Stop();
        }
        _modelShowSound = (SFXManager.Instance.Play2DSound(line), line);
    }
}
