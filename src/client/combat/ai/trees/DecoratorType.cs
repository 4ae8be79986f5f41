namespace CharacterBT;

/// <summary>The numbers under which files know the decorators.</summary>
public static class DecoratorType
{
    public const int None = 0;
    public const int Once = 1;
}
