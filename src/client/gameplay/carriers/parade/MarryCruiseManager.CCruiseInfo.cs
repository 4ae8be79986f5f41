using Network.Messages;

namespace Mirad;

public sealed partial class MarryCruiseManager
{
    /// <summary>The parade's data from the server when the player entered this map.</summary>
    private sealed class CCruiseInfo(GS2U_sendCruiseInfo msg)
    {
        public readonly ulong bridegroomID = msg.m_bridegroomID, brideID = msg.m_brideID, weddingCarID = msg.m_bride_object_id;

        /// <summary>The last way point that the first car has reached; -1 before the start.</summary>
        public readonly int weddingCarWaypointIndex = msg.m_way_point;

        public readonly int cruiseDataId = (int)msg.m_cruise_id;
        public readonly List<formation> oxCarList = [.. msg.m_ox_list ?? []];
        public readonly float posX = msg.m_x, posZ = msg.m_y;
    }
}
