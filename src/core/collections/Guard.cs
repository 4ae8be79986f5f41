/*
 * Returns its argument or throws if it is null, so a check fits inside a larger expression.
 */
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Common.Collections;

internal static class Guard
{
    public static T NotNull<T>([NotNull] T? argument, [CallerArgumentExpression(nameof(argument))] string name = "") =>
        argument ?? throw new ArgumentNullException(name, "Argument cannot be null.");
}
