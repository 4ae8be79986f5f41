/*
 * Reads a scene's point lights from a binary file and passes one combined light to the shaders as
 * global values. LoadSceneLightingInfos has to run before EnableScenePointLight, which turns the
 * shader keyword on only if there are lights and then forces the first update. From then on
 * UpdateSceneLightInfo recalculates when the player has moved far enough.
 */
using Common;

namespace Mirad;

// The point lights of the scene. The nearest one lights everything around the player, with a fade when it changes.
public sealed partial class LightingManager
{
    private const string lightingInfoFormat = "SceneInfo/{0}_lightInfo.bytes";
    /// <summary>
    /// The player has to move further than this from the last calculated position before the lights
    /// are sorted again.
    /// </summary>
    private const float distanceThresholdOfCalculate = 0.1f;

    private readonly List<LightingInfo> m_lightingInfos = [];
    private Vector3 m_lastTargetPosition;
    private bool m_enableScenePointLight;

    public IReadOnlyList<LightingInfo> lightingInfos => m_lightingInfos;

    /// <summary>Loads the point lights of the current scene. Many scenes have none.</summary>
    public void LoadSceneLightingInfos()
    {
        // Cleared before the file is looked for, so a scene without one doesn't keep the previous
        // scene's lights.
        m_lightingInfos.Clear();
        var path = ResourcesUtils.GetAssetRealPath(string.Format(lightingInfoFormat, Scenes.ActiveName));
        try
        {
            if (!FileUtilsExtend.FileExist(path) || FileUtilsExtend.OpenFileStream(path) is not { } stream) return;
            using var file = new BinaryReader(stream);
            for (var left = BinarySerializer.Read_Count(file); left > 0; left--)
            {
                // A light is twelve floats, 48 bytes. The initialisers run in the order they are
                // written, which has to be the order in the file; moving one would shift the
                // values.
                m_lightingInfos.Add(new()
                {
                    position = new(file.ReadSingle(), file.ReadSingle(), file.ReadSingle()),
                    lightColor = new(file.ReadSingle(), file.ReadSingle(), file.ReadSingle(), 1),
                    lightOffsetY = file.ReadSingle(), atten = file.ReadSingle(), intensity = file.ReadSingle(),
                    minRange = file.ReadSingle(), maxRange = file.ReadSingle(), characterAmbientIntensity = file.ReadSingle(),
                });
            }
        }
        catch (IOException e)
        {
            // A file that ends too early also arrives here, and the lights read before that stay
            // in the list.
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"{path}: {e}");
            RepairAssetHelper.ShowFixAssetsMessage(true);
        }
    }

    public void EnableScenePointLight(bool enable)
    {
        // When memory is short, a request to enable works as one to disable.
        m_enableScenePointLight = enable && !IsShortOfMemory;
        if (!m_enableScenePointLight) Shader.DisableKeyword(MaterialManager.GlobalScenePointLightKeyWords);
        else if (m_lightingInfos.Count > 0)
        {
            Shader.EnableKeyword(MaterialManager.GlobalScenePointLightKeyWords);
            // Forces an update, since the lights have changed.
            ShineOnPlayer(true);
        }
    }

    public void UpdateSceneLightInfo() => ShineOnPlayer(false);

    private void ShineOnPlayer(bool force)
    {
        if (!m_enableScenePointLight || m_lightingInfos.Count == 0 || GameSceneManager.Instance.localPlayer is not { } player)
            return;
        var target = player.position;
        if (!force && Vector3.Distance(m_lastTargetPosition, target) <= distanceThresholdOfCalculate) return;
        m_lastTargetPosition = target;

        foreach (var light in m_lightingInfos) light.CalculateDistance(target);
        // Sorts the list itself, so the order seen through lightingInfos changes as the player
        // moves. Height plays no part in the distance.
        m_lightingInfos.Sort(static (a, b) => a.distanceSQ.CompareTo(b.distanceSQ));
        var nearest = m_lightingInfos[0];
        var color = nearest.lightColor;
        var height = nearest.lightOffsetY;
        var values = new Vector4(nearest.minRange, nearest.maxRange, nearest.atten, nearest.intensity);
        // A negative dot product means that the two lights lie on opposite sides of the player,
        // who is then passing from one to the other.
        if (m_lightingInfos.Count > 1 && m_lightingInfos[1] is var second && Vector3.Dot(nearest.position - target, second.position - target) < 0)
        {
            // The share of the second light. Squared distances of 4 and 12 give 4 / 16 = 0.25. It
            // can't exceed 0.5, which is reached at equal distance, so nothing jumps when the two
            // swap places. The lower limit avoids dividing by zero when both are straight above or
            // below the player.
            var way = nearest.distanceSQ / Math.Max(nearest.distanceSQ + second.distanceSQ, 0.0001f);
            color = Color.Lerp(color, second.lightColor, way);
            height += (second.lightOffsetY - height) * way;
            values += (new Vector4(second.minRange, second.maxRange, second.atten, second.intensity) - values) * way;
        }
        // The light is put above the player at the blended height, not at its own position.
        Shader.Globals.Set(MaterialManager.ShaderGlobalPropId_ScenePointLightPos, new Vector4(target + Vector3.Up * height, 0));
        Shader.Globals.Set(MaterialManager.ShaderGlobalPropId_ScenePointLightParam, values);
        Shader.Globals.Set(MaterialManager.ShaderGlobalPropId_ScenePointLightColor, color);
    }
}
