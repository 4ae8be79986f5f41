namespace Mirad;

/// <summary>The chat channels, with the server's ids.</summary>
public enum ChatChannels
{
    Channel_Composite = 1,
    Channel_System = 2,
    Channel_Recruit = 3,
    Channel_World = 4,
    Channel_Scene = 5,
    Channel_CrossServer = 6,
    Channel_Guild = 7,
    Channel_Team = 8,
    Channel_Private = 10,
}
