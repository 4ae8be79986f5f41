/*
 * Lets a caller switch an effect on or off without knowing its type.
 */
namespace VisualEffect;

public interface IVisualEffect
{
    void EnableVisualEffect(bool enable);
}
