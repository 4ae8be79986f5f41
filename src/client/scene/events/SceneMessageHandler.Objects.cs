using System.Globalization;
using MapElement;
using VeRazov;
using ZuzOzidi;
using Message = ZuzOzidi.Message;

namespace Mirad;

// Map elements that a message turns on or off.
sealed partial class SceneMessageHandler
{
    // Cinematics of the first guide that the operator's statistics count.
    private const int GuideFilm = 9997, GuideFilmPoint = 3024;

    private void ActivateMapObjects(Message message, bool active)
    {
        bool wave = false;
        foreach (int id in Ids(message).ToList())
        {
            if (scene.FindEntity((ulong)id)?.gameObject is { } body) body.SetActive(active);
            foreach (var element in scene.MapObjects.Where(element => element.m_id == id).ToList())
            {
                if (element is MonsterStub stub)
                {
                    // No more monsters appear once the game has ended.
                    if (!scene.IsSettling || scene.IsGuideScene) wave = scene.CreateMonster((uint)id, stub);
                }
                else
                {
                    Activate(element, active, message.fromId);
                }
            }
        }
        if (wave) scene.CurWave++;
    }

    private void Activate(SceneObject element, bool active, ulong sender)
    {
        switch (element)
        {
            case DynamicBlocker blocker when active: blocker.Open(); break;
            case DynamicBlocker blocker: blocker.Close(); break;
            case Trigger trigger when active: trigger.DoTriggerIn(); break;
            case Trigger trigger: trigger.m_isActive = false; break;
            case CinematicTrigger film when active: PlayFilm(film, sender); break;
            case DialogueTrigger talk: talk.DoTriggerIn(); break;
            case CollectionStub point when active: point.Create(); break;
            case JumpTrigger pad: pad.SetActive(active); break;
            case CinematicJumperTrigger film: film.GameObject.SetActive(active); break;
        }
    }

    // A cinematic triggered by a boss's death waits until the fight has been settled.
    private void PlayFilm(CinematicTrigger film, ulong sender)
    {
        if (!film.enableTrigger || film.m_taskId != -1 && film.m_taskId != TaskManager.Instance.GetCurrentTaskID()) return;
        if (film.m_id == GuideFilm && scene.isLocalMode && scene.IsGuideScene) GuideSteps.Count(GuideFilmPoint);
        if (IsSentByBoss(sender)) scene.m_cacheGameEndCinema = (uint)film.m_id;
        if (scene.isLocalMode ? scene.m_cacheGameEndCinema != 0 : IsSentByBoss(sender)) return;
        film.enableTrigger = false;
        scene.TryStartCinematic(film.m_cinematicName.Trim());
    }

    private bool IsSentByBoss(ulong sender)
    {
        if (!scene.isLocalMode) return scene.FindEntity(sender) is Character boss && boss.IsMonsterBoss();
        return scene.FindSceneObject((uint)sender) is Trigger trigger && trigger.OutMsgId != MessageId.UnDefine
            && (trigger.m_inArgs ?? []).Exists(IsPlaceOfBoss);
    }

    private bool IsPlaceOfBoss(string id) => uint.TryParse(id, CultureInfo.InvariantCulture, out uint number)
        && scene.FindSceneObject(number) is MonsterStub stub && MonsterBaseData.Get(stub.m_dataId) is { } row
        && (EMonsterType)row.MonsterType is EMonsterType.NormalBoss or EMonsterType.LevelBoss or EMonsterType.ActivityBoss;
}
