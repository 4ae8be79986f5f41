using Network.Messages;
using VeRazov;

namespace Mirad;

public partial class GameSceneManager
{
    /// <summary>
    /// Objects announced by the server that still have to be created, one per frame. Messages about them are stored
    /// until then, and delivered in the same order.
    /// </summary>
    /// <param name="create">Creates the object of a record; null when there is none to create.</param>
    /// <param name="tell">Delivers a stored message to the new object.</param>
    public sealed class PostCreateCache(Func<CharacterUtils.EntityInfo, Character?> create, Action<BaseMessage> tell)
    {
        private readonly List<CharacterUtils.EntityInfo> m_toCreateEntirys = [];
        private readonly List<(ulong Code, BaseMessage Message)> m_postUpdateProperty = [];
        private readonly Dictionary<ulong, ObjectSkillFix> m_skillFix = [];

        public int Count => m_toCreateEntirys.Count;

        /// <summary>A newer record of the same object replaces the older one.</summary>
        public void EnCache(CharacterUtils.EntityInfo entity) => Put(entity, m_toCreateEntirys.Count);

        /// <summary>Like <see cref="EnCache(CharacterUtils.EntityInfo)"/>, but a new object is put at the front of the queue.</summary>
        public void EnCacheHead(CharacterUtils.EntityInfo entity) => Put(entity, 0);

        private void Put(CharacterUtils.EntityInfo entity, int place)
        {
            int known = IndexOf(entity.m_id);
            if (known >= 0) m_toCreateEntirys[known] = entity;
            else m_toCreateEntirys.Insert(place, entity);
        }

        public bool Contains(ulong code) => IndexOf(code) >= 0;

        // Called for every movement message, so a plain loop avoids allocating a closure.
        private int IndexOf(ulong code)
        {
            for (int i = 0; i < m_toCreateEntirys.Count; i++)
                if (m_toCreateEntirys[i].m_id == code) return i;
            return -1;
        }

        private void DropMessages(ulong code) => m_postUpdateProperty.RemoveAll(kept => kept.Code == code);

        /// <summary>Stores a message for an object that isn't created yet; false if it isn't in the queue.</summary>
        public bool EnCache(ulong code, BaseMessage property)
        {
            if (!Contains(code)) return false;
            m_postUpdateProperty.Add((code, property));
            return true;
        }

        /// <summary>Stores the corrections of an object's skills, even if the object was never announced.</summary>
        public void CacheSkillFix(ObjectSkillFix fix) => m_skillFix[fix.m_objectID] = fix;

        /// <summary>Removes an object from the queue; false when it isn't in it.</summary>
        public bool Remove(ulong code)
        {
            int known = IndexOf(code);
            if (known < 0) return false;
            m_toCreateEntirys.RemoveAt(known);
            DropMessages(code);
            return true;
        }

        public bool HaveMonsterCache() => m_toCreateEntirys.Exists(record => CharacterUtils.GetCareer(record.m_id) == Career.Monster);

        public void Tick()
        {
            if (m_toCreateEntirys.Count == 0) return;
            var record = m_toCreateEntirys[0];
            m_toCreateEntirys.RemoveAt(0);
            if (create(record) is { } character) PostUpdatePropery(character);
            // A car may have been queued again, and then still needs its messages.
            else if (!Contains(record.m_id)) DropMessages(record.m_id);
        }

        private void PostUpdatePropery(Character character)
        {
            ulong code = character.code;
            for (int i = 0; i < m_postUpdateProperty.Count;)
            {
                if (m_postUpdateProperty[i].Code != code)
                {
                    i++;
                    continue;
                }
                var message = m_postUpdateProperty[i].Message;
                m_postUpdateProperty.RemoveAt(i);
                tell(message);
            }
            if (m_skillFix.Remove(code, out var fix) && !character.IsLocalPlayer() && character.IsLocal())
                character.InitSkillList(fix.m_fixList);
            if (Instance.IsGuildCampScene) GuildCampAiManager.Instance.SetBonfireState(character);
        }

        /// <summary>Clears everything but the corrections of skills.</summary>
        public void Clear()
        {
            m_toCreateEntirys.Clear();
            m_postUpdateProperty.Clear();
        }
    }
}
