/*
 * Checks the limit on drawn vehicles: with both phone settings at 3 and six vehicles announced,
 * all six must exist as carriers but only three be drawn in full, among them the one whose owner
 * is a player in view.
 */
using Network.Messages;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class CarCrowdTests : CarTest
{
    [Fact]
    public void Of_too_many_cars_those_of_the_players_in_view_are_shown()
    {
        const int Most = 3;
        Table("globalSetup", $"Index,Param\nHighPhoneCarShowAndroid,{Most}\nMiddlePhoneCarShowAndroid,{Most}");
        GameSettingManager.Create();
        Rules("TimeLimit", "0", EMapAI.GuildCamp);
        Fighter(10, 2);
        var host = Stranger(8, 10, 5);
        // Only id 6 (Most + 3) gets an owner, and it comes last, so taking the first three would
        // miss it.
        Receive(new GS2U_VehicleList
        {
            m_info_list = [.. Enumerable.Range(1, Most + 3).Select(id => new LookInfoVehicle
            {
                m_id = CarCode(id), m_dataID = Wagon, m_x = 10, m_y = 6, m_owern_id = id == Most + 3 ? host.code : 0, m_hp = 9, m_maxHp = 9,
            })],
        });
        Fight(4);
        var shown = Scene.carriers.Where(car => car.RenderSelfLOD == ModelLODLevel.Default).Select(car => car.code).ToList();
        Assert.Equal((Most + 3, Most), (Scene.carriers.Count, shown.Count));
        Assert.Contains(CarCode(Most + 3), shown);
    }
}
