using System.Collections;
using Common;
using VeRazov;

namespace Mirad;

// Demonstrates a skill in a panel: a character casts it at a dummy again and again, and a camera renders that to a texture.
public partial class GameSceneManager
{
    private const int DummyMonster = 1101022;
    private const uint PreviewMana = 10000;
    private const float PreviewSeconds = 5;

    /// <summary>Players by career and dragons by model; hidden between two previews.</summary>
    private readonly Dictionary<int, Character> m_skillPriviewPlayerDict = [];
    private Character? m_skillPriviewPlayer;
    private CreateMonster? m_skillPriviewMonster;
    private RenderTexture? m_patternTexture;
    private TimedTask? m_patternCoroutine;

    private static Camera? PreviewCamera() => GameObject.Find("skill/Camera").OrNull()?.Get<Camera>().OrNull();

    /// <summary>A texture of x by y pixels in which the player's career casts a skill.</summary>
    public RenderTexture TestPatternSkill(int x, int y, uint skillid) =>
        Preview(localPlayer is { } local ? CreateSkillPriviewPlayer(local.dataId, (int)local.QualityId) : null, x, y, skillid);

    /// <param name="dataId">The career.</param>
    public RenderTexture TestPatternSkill(int dataId, int x, int y, uint skillid) => Preview(CreateSkillPriviewPlayer(dataId, 0), x, y, skillid);

    public RenderTexture TestDragonSkill(int modelId, int x, int y, uint skillId) =>
        Preview(CreateSkillPriviewDragon(modelId, skillId), x, y, skillId);

    private RenderTexture Preview(Character? caster, int x, int y, uint skill)
    {
        PutCasterAway();
        m_skillPriviewMonster ??= CreateSkillPriviewMonster();
        m_skillPriviewPlayer = caster;
        caster?.gameObject!.SetActive(true);
        if (caster != null && m_skillPriviewMonster is { } dummy)
            m_patternCoroutine = Root.coro!.StartTask(PatternSkill(caster, dummy, skill));
        if (m_patternTexture == null) m_patternTexture = CreatePriviewRenderTexture(x, y);
        return m_patternTexture;
    }

    private CreateMonster? CreateSkillPriviewMonster() => Make<CreateMonster>(new CharacterUtils.MonsterInitInfo
    {
        m_id = CharacterUtils.GenerateCode(DummyMonster, ObjectType.Monster), m_dataId = DummyMonster, m_hp = 1,
    });

    /// <summary>Creates a character that no other character has a relation to.</summary>
    internal T? Make<T>(CharacterUtils.EntityInfo record) where T : Character, new()
    {
        if (IsTaken(record)) return null;
        var character = new T();
        if (character.Initialize(record) && m_entityContainer!.Add(character, true)) return character;
        character.Uninitialize();
        return null;
    }

    // The code isn't derived from the career, since a real player could have the same one.
    private CreatePlayer? MakePlayer(int career, int quality, string name) => Make<CreatePlayer>(new CharacterUtils.PlayerInitInfo
    {
        m_id = CharacterUtils.GenerateCode((int)GenerateId(), ObjectType.Player),
        m_dataId = career, m_quality = quality, m_name = name, m_hp = 1, m_mp = PreviewMana,
    });

    private Character? CreateSkillPriviewPlayer(int career, int quality) =>
        KeptCaster(career, () => MakePlayer(career, quality, LuaCallCS.String0("BranchAuto1466")));

    private Character? CreateSkillPriviewDragon(int modelId, uint skillId) => KeptCaster(modelId, () =>
    {
        var dragon = LoadPanelObject<UIPatternDragon>(0, modelId, (int)UIPatternObjectType.Dragon);
        dragon?.LearnToCast(skillId);
        return dragon;
    });

    private Character? KeptCaster(int key, Func<Character?> make)
    {
        if (!m_skillPriviewPlayerDict.TryGetValue(key, out var caster) && (caster = make()) != null)
            m_skillPriviewPlayerDict[key] = caster;
        return caster;
    }

    private static RenderTexture CreatePriviewRenderTexture(int x, int y)
    {
        var texture = new RenderTexture(x, y, 16, RenderFormat.Rgba8);
        if (PreviewCamera() is { } camera) (camera.Enabled, camera.Target) = (true, texture);
        return texture;
    }

    private static IEnumerator PatternSkill(Character caster, Character dummy, uint skillid)
    {
        if (SkillPreview.Of(GameObject.Find(SkillRootName)) is not { } marks || caster.skillComponent?.GetSkillProto(skillid, 1) is not { } skill)
            yield break;
        var mark = skill.m_effectType == SkillEffectType.Missile ? marks.FarMonster! : marks.NearMonster!;
        // A new character discards its commands in the first frame, and has no clips until its body is loaded.
        do yield return null;
        while (!caster.skinAllRefreshDone);
        while (true)
        {
            caster.SetPosition(marks.CharacterPosition!.Position, true);
            dummy.SetPosition(mark.Position, true);
            dummy.SetDirection(mark.Forward);
            StandIdle(dummy);
            caster.LookAtPosition(dummy.position);
            caster.skillComponent.ClearSkillCD();
            caster.UseSkill(skillid, [dummy.code], 0);
            yield return Wait.Seconds(PreviewSeconds);
        }
    }

    public void ClosePriviewWindow()
    {
        DestroyPatternCharacter();
        DestroyPatternTexture();
    }

    private void DestroyPatternCharacter()
    {
        PutCasterAway();
        DestoryObject(m_skillPriviewMonster);
        m_skillPriviewMonster = null;
    }

    private void DestroyPatternTexture()
    {
        if (m_patternTexture == null) return;
        if (PreviewCamera() is { } camera) (camera.Enabled, camera.Target) = (false, null);
        EngineObject.DestroyNow(m_patternTexture);
        m_patternTexture = null;
    }

    private void PutCasterAway()
    {
        m_patternCoroutine?.Stop();
        m_patternCoroutine = null;
        m_skillPriviewPlayer?.BreakSkill();
        m_skillPriviewPlayer?.gameObject.OrNull()?.SetActive(false);
        m_skillPriviewPlayer = null;
    }

    /// <summary>The characters shown in panels are removed together with all others.</summary>
    private void EndPreviews()
    {
        ClosePriviewWindow();
        m_skillPriviewPlayerDict.Clear();
        if (IsOnHookShown) UnLoadAiHostScene();
        // The panel that shows it may not come to its end any more.
        m_sceneDragonRoot.OrNull()?.GameObject.SetActive(false);
    }
}
