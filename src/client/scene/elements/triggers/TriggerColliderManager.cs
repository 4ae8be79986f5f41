/*
 * Keeps a list of characters and, on each Update, hands them to OnTriggerCheck of the scene's
 * trigger objects, which decide who entered or left.
 */
using VeRazov;

namespace Mirad;

/// <summary>
/// Checks manually which characters are in which triggers. The game doesn't use it: the physics events already report that.
/// </summary>
public sealed class TriggerColliderManager : Singleton<TriggerColliderManager>
{
    private readonly List<Character> m_colliderCharacters = [];

    public void AddColliderCharacter(Character? character)
    {
        if (character != null && !m_colliderCharacters.Contains(character)) m_colliderCharacters.Add(character);
    }

    public void RemoveColliderCharacter(Character? character)
    {
        if (character != null) m_colliderCharacters.Remove(character);
    }

    public void Update()
    {
        var scene = GameSceneManager.Instance;
        if (m_colliderCharacters.Count == 0) return;
        foreach (var element in scene.TriggerObjects)
        {
            // Runs backwards because RemoveAt moves later entries down, and those have already
            // been visited.
            for (var i = m_colliderCharacters.Count - 1; i >= 0; i--)
            {
                if (m_colliderCharacters[i].Controller == null) m_colliderCharacters.RemoveAt(i);
                else element.OnTriggerCheck(m_colliderCharacters[i]);
            }
            // Repeating this for each element adds the player only once, since
            // AddColliderCharacter ignores null and duplicates.
            AddColliderCharacter(scene.localPlayer);
        }
    }
}
