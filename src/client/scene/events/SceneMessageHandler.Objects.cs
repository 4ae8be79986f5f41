using MapElement;
using UniCinematic;
using VeRazov;
using ZuzOzidi;
using Message = ZuzOzidi.Message;

namespace Mirad;

// Map elements that a message turns on or off.
internal sealed partial class SceneMessageHandler
{
    // Cinematics of the guide map that the operator's statistics count.
    private const int GuideCinematic = 9997, GuideCinematicPoint = 3024;

    private void ActivateMapObjects(Message message, bool active)
    {
        var wave = false;
        foreach (var id in Ids(message).ToList())
        {
            if (scene.FindEntity((ulong)id)?.gameObject is { } body) body.SetActive(active);
            // Who walks into a trigger again, while its monsters are here or to come, meets no further wave.
            var isMet = message.IsRepeated && scene.IsHereOrComing(CharacterUtils.GenerateCode(id, ObjectType.Monster));
            foreach (var element in scene.MapObjects.Where(element => element.m_id == id).ToList())
            {
                if (element is MonsterStub stub)
                {
                    // No more monsters appear once the game has ended.
                    if (!scene.IsSettling || scene.IsGuideScene) wave = !isMet && scene.CreateMonster((uint)id, stub);
                }
                else
                {
                    Activate(element, active);
                }
            }
        }
        if (wave) scene.CurWave++;
    }

    private void Activate(SceneObject element, bool active)
    {
        switch (element)
        {
            case DynamicBlocker blocker when active: blocker.Open(); break;
            case DynamicBlocker blocker: blocker.Close(); break;
            case Trigger trigger when active: trigger.DoTriggerIn(); break;
            case Trigger trigger: trigger.m_isActive = false; break;
            case CinematicTrigger cinematic when active: PlayCinematic(cinematic); break;
            case DialogueTrigger talk: talk.DoTriggerIn(); break;
            case CollectionStub point when active: point.Create(); break;
            case JumpTrigger pad: pad.SetActive(active); break;
            case CinematicJumperTrigger cinematic: cinematic.GameObject.SetActive(active); break;
        }
    }

    // One that the death of a boss sets off comes after its fall.
    private void PlayCinematic(CinematicTrigger cinematic)
    {
        if (!cinematic.enableTrigger || cinematic.m_taskId != -1 && cinematic.m_taskId != TaskManager.Instance.GetCurrentTaskID())
            return;
        if (cinematic.m_id == GuideCinematic && scene.isLocalMode && scene.IsGuideScene)
            GuideSteps.Count(GuideCinematicPoint);
        cinematic.enableTrigger = false;
        PlayCinematic(cinematic.m_cinematicName.Trim());
    }

    private void PlayCinematic(string name, float delay = 0) => PlayInTurn(name, () => scene.TryStartCinematic(name, delay));

    // Several triggers at one place may name the same cinematic.
    private void PlayInTurn(string cinematic, Action begin)
    {
        var cinematics = CinematicManager.Instance;
        if (cinematics.IsCinematicEnd(cinematic)) scene.WhenScreenIsFree(() =>
        {
            begin();
            // Its first picture belongs to this frame.
            if (!cinematics.IsCinematicEnd(cinematic)) cinematics.UpdateCinematic(Clock.Delta);
        }, cinematic);
    }
}
