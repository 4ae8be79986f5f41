/*
 * Gives tests an open panel with a Stand node in a started scene. Shown() moves clock, resources,
 * avatars, model and panel on together, frame by frame, because models load over time.
 */
using Common;
using Mirad.Engine;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>A panel with a stand for the sample's models.</summary>
public abstract class PanelModelTest : WidgetTest
{
    protected const int Wanderer = 1004, Wings = 13, Sword = 12, Fox = 34, Lantern = 36;

    protected PanelModelTest()
    {
        Open("""<Node name="Stand"/>""");
        StartScene();
    }

    /// <summary>
    /// Zero seconds run no frame and return the model as it is.
    /// </summary>
    protected T Shown<T>(T? model, float seconds = 0.5f) where T : Character
    {
        Assert.NotNull(model);
        for (float time = 0; time < seconds; time += Frame)
        {
            GameTime.CurTime += Frame;
            ResourcesManager.sharedInstance.Update(Frame);
            AvatarManager.Instance.Update(Frame);
            model.FrameUpdate(Frame);
            Frames(1);
        }
        return model;
    }
}
