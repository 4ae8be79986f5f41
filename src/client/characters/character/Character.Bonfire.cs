using Mirad;
using ZuzOzidi;

namespace VeRazov;

// Walking to a seat at the guild's bonfire.
public partial class Character
{
    private const float BonfireOrderSeconds = 10, OnSeat = 0.1f;

    /// <summary>Sits down. A player who joins a seated partner takes the other place.</summary>
    public void StartBonfire(ulong targetID, int eatType, int pointIndex)
    {
        if (GameSceneManager.Instance.FindEntity(targetID) is Player { BBQSate: { } partner })
            eatType = partner.SitType == BonfireSeat.SecondPlace ? BonfireSeat.FirstPlace : BonfireSeat.SecondPlace;
        m_actionController?.StopAction();
        QueueActionCmdController?.QueueActionImmediately(CreateBonfireAction(targetID, eatType, pointIndex));
    }

    public static ActionCmd CreateBonfireAction(ulong targetID, int eatType, int pointIndex)
    {
        var action = ActionCmd.New();
        ActionCmdEx.SetId(action, EActionCmdId.Bonfire);
        action.m_period = action.m_overTime = BonfireOrderSeconds;
        action.CreateWriter().Write(targetID).Write(eatType).Write(pointIndex);
        return action;
    }

    /// <summary>Walks to a place of a seat and sits down. The partner is whoever is on the same seat.</summary>
    public void GoBonfireAndSit(int pointIndex, int sitType, ulong targetID)
    {
        if (BonfireSeat.At(pointIndex) is not { } seat)
        {
            Log.Error($"place point error pointIndex {pointIndex} firePos0");
            return;
        }
        var place = sitType == BonfireSeat.FirstPlace ? seat.First : seat.Second;
        if (Vector2.Distance(position2d, seat.First) > OnSeat) MoveTo(place.GetTerrainPosition(), 0);
        GuildCampAiManager.Instance.SeatOnArrival(this, pointIndex, place);
    }
}
