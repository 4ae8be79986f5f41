/*
 * Loads assets ahead of their use, in two separate ways. PreLoadGlobalAssets starts a coroutine
 * that works through the lists in m_gameProloadAssets and then loads some data tables, spread over
 * many frames. LoadSceneRelate serves a single map: it reads the ids of the map's monsters from a
 * file, preloads their models, cinematics and skills at once, and then adjusts the sky and the
 * particles.
 */
using System.Collections;
using Common;
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Preloads assets that will certainly be needed, so that a fight doesn't have to wait for them.
public partial class GameSceneManager
{
    // The number of scene changes that an effect survives without being used.
    private const int Forever = int.MaxValue;
    /// <summary>
    /// SkillId is a position within an entry of SpecialSkills, not the id of a skill.
    /// </summary>
    private const int SkillId = 2, SpecialSkillLength = 5;

    /// <summary>
    /// While this is null, the coroutine skips the asset lists but still loads the data tables.
    /// </summary>
    private ProloadAssetsStructure? m_gameProloadAssets;

    /// <summary>Loads the assets that every map needs, one per frame.</summary>
    public void PreLoadGlobalAssets(bool ImmediatelyUnloadBundle) => Root.coro!.StartTask(DoPreAsyncLoadGlobalAssets(ImmediatelyUnloadBundle));

    public IEnumerator DoPreAsyncLoadGlobalAssets(bool ImmediatelyUnloadBundle)
    {
        yield return null;
        var resources = ResourcesManager.sharedInstance;
        // Stays off while the lists are loaded and is turned on again after them. An early exit
        // added in between would have to turn it on as well.
        resources.EnableImmediatelyBundle(false);
        yield return null;
        if (m_gameProloadAssets is { } assets)
        {
            // The assets for creating a character are loaded only in this state; having no current
            // state counts as being in another one.
            if (StateMachine.Instance.CurrentState()?.IsKindOf(GameStateKind.LuaExecState) == true)
            {
                foreach (var path in Named(assets.m_createCharacterVfxs))
                {
                    // The last argument is how many scene changes the effect survives unused: 1
                    // here, Forever for the common effects and 2 for the last list.
                    VFXManager.Instance.PreloadPrefab(path, true, false, true, 1);
                    yield return null;
                }
                foreach (var path in Named(assets.m_createCharacterSounds))
                {
                    SFXManager.Instance.SyncPrepareSFX(path, ESoundType.EST_MP3, false);
                    yield return null;
                }
            }
            foreach (var path in Named(assets.m_commonGameVfxs))
            {
                VFXManager.Instance.PreloadPrefab(path, true, false, true, Forever);
                resources.UnloadBundle(VFXManager.FixPath(path, true), ".prefab", false);
                yield return null;
            }
            foreach (var path in Named(assets.m_commonSounds))
            {
                SFXManager.Instance.SyncPrepareSFX(path, ESoundType.EST_MP3, true);
                yield return null;
            }
            // Placed between the lists on purpose of order: the common assets are loaded before
            // this release, and the effects of the last list only after it.
            if (ImmediatelyUnloadBundle) resources.ReleaseImmediatelyUnloadBundle(true);
            yield return null;
            foreach (var path in Named(assets.m_proloadVfxs))
            {
                VFXManager.Instance.PreloadPrefab(path, true, false, true, 2);
                yield return null;
            }
        }
        resources.EnableImmediatelyBundle(true);
        // The frame before each table keeps the five loads from adding up to one long pause.
        foreach (var load in (Action[])[MapMonsterData.Load, MonsterTalkData.Load, CutsenceData.Load, ExpDistributionData.Load, LoveCruiseData.Load])
        {
            yield return null;
            load();
        }
    }

    /// <summary>
    /// Skipped names cost no frame. The filter runs while the coroutine advances, so the lists
    /// shouldn't be changed before it has finished.
    /// </summary>
    private static IEnumerable<string> Named(IEnumerable<string> paths) => paths.Where(path => !string.IsNullOrEmpty(path));

    /// <summary>Loads the map's monsters, and adapts the scenery to the device.</summary>
    private void LoadSceneRelate()
    {
        // The file is named after the level and the second part of the setting: with "a_b_c" it
        // ends in "_b_preloadInfo.bytes". A setting with fewer than three parts preloads nothing.
        if (!IsCityScene && m_mapSettingData?.MapInfo_Sev?.Split('_') is { Length: >= 3 } parts)
            PreloadMonsters(ResourcesUtils.GetAssetRealPath($"MapInfo/{m_levelName}_{parts[1]}_preloadInfo.bytes"));
        // Without the scenery's root the sky is left alone too.
        if (GameObject.Find(SceneRootName).OrNull() is not { } root) return;
        ModifyParticleSystemMaxValue(root);
        var sky = GameObject.Find("skybox_" + m_levelName).OrNull()?.Get<MeshRenderer>()?.SharedMaterial;
        if (sky != null) sky.RenderQueue = RenderQuequeConfig.SceneSkyBox;
    }

    private static void PreloadMonsters(string file)
    {
        // A missing file is accepted silently, whereas one that can't be read leads to the repair
        // message below.
        if (!FileUtilsExtend.FileExist(file)) return;
        try
        {
            using var stream = FileUtilsExtend.OpenFileStream(file);
            if (stream == null) return;
            using var reader = new BinaryReader(stream);
            // The file holds a count and then one 32-bit id for each monster. The id is read even
            // if no such monster exists, so the next read starts at the right place.
            for (var left = BinarySerializer.Read_Count(reader); left > 0; left--)
                if (MonsterBaseData.Get(reader.ReadInt32()) is { } monster) Preload(monster);
        }
        catch (Exception e)
        {
            // A file that ends early arrives here too, and so does an error while preloading a
            // monster. What was preloaded before it stays loaded.
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"OpenFileStream Exception, file: {file}, StackTrace:{e}");
            RepairAssetHelper.ShowFixAssetsMessage(true);
        }
    }

    private static void Preload(MonsterBaseData monster)
    {
        if (ModelData.Get(monster.Model)?.Model is { Length: > 0 } model)
            GameAssetsLoader.PreLoadGameAssets("Prefabs/" + model, false, 1);
        VeRazov.Monster.PreloadCinematics(monster);
        foreach (var skill in monster.ActiveSkills ?? []) Preload((uint)skill);
        // Only entries with exactly five numbers are used, and the third is the skill: [1, 1,
        // 5012, 0, 0] preloads skill 5012. The cast to uint selects the overload for skills.
        foreach (var special in monster.SpecialSkills ?? [])
            if (special.Count == SpecialSkillLength) Preload((uint)special[SkillId]);
    }

    private static void Preload(uint skill)
    {
        // An id without a skill is passed over, so one wrong entry doesn't stop the other
        // preloads.
        if (SkillManager.Instance.GetSkillProto(skill) is { } proto)
            SkillManager.Instance.PreloadSkill(false, proto, 1);
    }

    /// <summary>Reduces the particles of the scenery, except on maps that depend on them.</summary>
    public void ModifyParticleSystemMaxValue(GameObject? root)
    {
        if (root == null || m_currentMapAI is EMapAI.QiXI or EMapAI.Dating) return;
        // The limit only lowers: with 50, a system of 200 goes down to 50 and one of 20 keeps its
        // 20. The former value isn't stored, so a higher setting later doesn't bring it back.
        foreach (var system in root.GetAllInChildren<ParticleSystem>(true))
            system.MaxParticles = Math.Min(system.MaxParticles, GameConfigManager.Instance.SceneVfxParticle);
    }
}
