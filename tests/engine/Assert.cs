/*
 * Adds Equal overloads for tuples of two to four values, which pass the source text of the actual
 * argument to Named. Other comparisons, such as tuples of five, reach the methods inherited from
 * Xunit.Assert.
 */
using System.Runtime.CompilerServices;
using Xunit.Sdk;

namespace Mirad.Tests;

/// <summary>xUnit's assertions. Where several values are compared at once, a failure also says which ones they are.</summary>
internal abstract class Assert : Xunit.Assert
{
    /// <summary>
    /// Callers leave out the last argument, as the compiler fills it in.
    /// </summary>
    public static void Equal<T1, T2>((T1, T2) expected, (T1, T2) actual, [CallerArgumentExpression(nameof(actual))] string values = "") =>
        Named(expected, actual, values);

    public static void Equal<T1, T2, T3>((T1, T2, T3) expected, (T1, T2, T3) actual,
        [CallerArgumentExpression(nameof(actual))] string values = "") => Named(expected, actual, values);

    public static void Equal<T1, T2, T3, T4>((T1, T2, T3, T4) expected, (T1, T2, T3, T4) actual,
        [CallerArgumentExpression(nameof(actual))] string values = "") => Named(expected, actual, values);

    private static void Named<T>(T expected, T actual, string values)
    {
        try
        {
            Xunit.Assert.Equal(expected, actual);
        }
        catch (EqualException difference)
        {
            // The text goes above xUnit's own message, on a separate line.
            throw new XunitException($"{values}\n{difference.Message}");
        }
    }
}
