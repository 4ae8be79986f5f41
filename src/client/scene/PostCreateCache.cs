using Network.Messages;
using VeRazov;

namespace Mirad;

public partial class GameSceneManager
{
    /// <summary>
    /// Objects announced by the server that still have to be created, one per frame. Each keeps the news about it until then,
    /// and gets them in the same order.
    /// </summary>
    /// <param name="create">Creates the object of a record; null when there is none to create.</param>
    public sealed class PostCreateCache(Func<CharacterUtils.EntityInfo, Character?> create)
    {
        private sealed class Coming(CharacterUtils.EntityInfo record)
        {
            public readonly CharacterUtils.EntityInfo Record = record;
            public readonly List<(Action Tell, bool IsInRecord)> News = [];

            // Apart from its caller, which then allocates no closure for an object that is there.
            public void Hear<T>(Action<T> handler, T news, bool isInRecord) => News.Add((() => handler(news), isInRecord));
        }

        private readonly List<Coming> m_toCreateEntirys = [];
        private readonly Dictionary<ulong, ObjectSkillFix> m_skillFix = [];

        public int Count => m_toCreateEntirys.Count;

        /// <summary>A newer record of the same object replaces the older one, together with the news that it contains.</summary>
        public void EnCache(CharacterUtils.EntityInfo entity) => Put(entity, m_toCreateEntirys.Count);

        /// <summary>Like <see cref="EnCache(CharacterUtils.EntityInfo)"/>, but a new object is put at the front of the queue.</summary>
        public void EnCacheHead(CharacterUtils.EntityInfo entity) => Put(entity, 0);

        private void Put(CharacterUtils.EntityInfo entity, int place)
        {
            var known = IndexOf(entity.m_id);
            var coming = new Coming(entity);
            if (known < 0)
            {
                m_toCreateEntirys.Insert(place, coming);
                return;
            }
            coming.News.AddRange(m_toCreateEntirys[known].News.Where(static news => !news.IsInRecord));
            m_toCreateEntirys[known] = coming;
        }

        public bool Contains(ulong code) => IndexOf(code) >= 0;

        // Called for every movement message, so a plain loop avoids allocating a closure.
        private int IndexOf(ulong code)
        {
            for (var i = 0; i < m_toCreateEntirys.Count; i++)
                if (m_toCreateEntirys[i].Record.m_id == code) return i;
            return -1;
        }

        /// <summary>Keeps news for an object that isn't created yet; false if it isn't in the queue.</summary>
        /// <param name="handler">Takes them when the object is there.</param>
        /// <param name="isInRecord">A newer record of the object would contain them.</param>
        public bool EnCache<T>(ulong code, Action<T> handler, T news, bool isInRecord = true)
        {
            var known = IndexOf(code);
            if (known < 0) return false;
            m_toCreateEntirys[known].Hear(handler, news, isInRecord);
            return true;
        }

        /// <summary>Stores the corrections of an object's skills, even if the object was never announced.</summary>
        public void CacheSkillFix(ObjectSkillFix fix) => m_skillFix[fix.m_objectID] = fix;

        /// <summary>The code of the first object with such a record; 0 for none.</summary>
        public ulong Find(Predicate<CharacterUtils.EntityInfo> isMeant) =>
            m_toCreateEntirys.Find(coming => isMeant(coming.Record))?.Record.m_id ?? 0;

        /// <summary>Removes an object from the queue; false when it isn't in it.</summary>
        public bool Remove(ulong code)
        {
            var known = IndexOf(code);
            if (known >= 0) m_toCreateEntirys.RemoveAt(known);
            return known >= 0;
        }

        public void Remove(Predicate<CharacterUtils.EntityInfo> unwanted) => m_toCreateEntirys.RemoveAll(coming => unwanted(coming.Record));

        public bool HaveMonsterCache() => m_toCreateEntirys.Exists(coming => CharacterUtils.GetCareer(coming.Record.m_id) == Career.Monster);

        public void Tick()
        {
            if (m_toCreateEntirys is not [var coming, ..]) return;
            m_toCreateEntirys.RemoveAt(0);
            if (create(coming.Record) is { } character) PostUpdatePropery(character, coming.News);
            // A car may have been queued again, and then still needs its news.
            else if (IndexOf(coming.Record.m_id) is >= 0 and var again) m_toCreateEntirys[again].News.InsertRange(0, coming.News);
        }

        private void PostUpdatePropery(Character character, List<(Action Tell, bool IsInRecord)> news)
        {
            foreach (var (tell, _) in news) Safely.Run(tell);
            if (m_skillFix.Remove(character.code, out var fix) && !character.IsLocalPlayer() && character.IsLocal())
                character.InitSkillList(fix.m_fixList);
            if (Instance.IsGuildCampScene) GuildCampAiManager.Instance.SetBonfireState(character);
        }

        /// <summary>Clears everything but the corrections of skills.</summary>
        public void Clear() => m_toCreateEntirys.Clear();
    }
}
