/*
 * Lets MessageService store and tick publishers without knowing their message class.
 */
namespace Common.BitMsger;

public interface MessagePublisherBase
{
    void Tick(float time);
    int GetMessageTypeId();
    bool IsAutoTickMsg();
    void EnableAutoTickMsg(bool enable = true);
}
