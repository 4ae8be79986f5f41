using VeRazov;

namespace Mirad;

/// <summary>
/// Checks by hand who stands in which trigger of the map. The game doesn't need it: the physics report who comes and goes, and one report is enough.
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
            for (int i = m_colliderCharacters.Count - 1; i >= 0; i--)
            {
                if (m_colliderCharacters[i].Controller == null) m_colliderCharacters.RemoveAt(i);
                else element.OnTriggerCheck(m_colliderCharacters[i]);
            }
            AddColliderCharacter(scene.localPlayer);
        }
    }
}
