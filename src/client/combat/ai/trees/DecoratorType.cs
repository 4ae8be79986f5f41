namespace CharacterBT;

/// <summary>The ids of the decorators in the files.</summary>
public static class DecoratorType
{
    public const int None = 0;
    public const int Once = 1;
}
