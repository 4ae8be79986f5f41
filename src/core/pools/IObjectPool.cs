/*
 * Gives object pools one common way to be swept.
 */
namespace Common;

public interface IObjectPool
{
    void Sweep();
}
