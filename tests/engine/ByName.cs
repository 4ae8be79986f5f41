using Xunit;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer(typeof(Mirad.Tests.ByName))]
[assembly: TestClassOrderer(typeof(Mirad.Tests.ByName))]
[assembly: TestMethodOrderer(typeof(Mirad.Tests.ByName))]
[assembly: TestCaseOrderer(typeof(Mirad.Tests.ByName))]

namespace Mirad.Tests;

/// <summary>
/// The default order depends on the checkout's folder. With this one, state left behind by a test has the same effect on every machine. To see
/// whether the tests are independent, set the environment variable TEST_ORDER to a number: each number gives another order.
/// </summary>
public sealed class ByName : ITestCollectionOrderer, ITestClassOrderer, ITestMethodOrderer, ITestCaseOrderer
{
    private static readonly int? s_seed = int.TryParse(Environment.GetEnvironmentVariable("TEST_ORDER"), out var seed) ? seed : null;

    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> all) where T : ITestCollection =>
        Sorted(all, one => one.TestCollectionDisplayName);

    public IReadOnlyCollection<T?> OrderTestClasses<T>(IReadOnlyCollection<T?> all) where T : notnull, ITestClass =>
        Sorted(all, one => one?.TestClassName);

    public IReadOnlyCollection<T?> OrderTestMethods<T>(IReadOnlyCollection<T?> all) where T : notnull, ITestMethod =>
        Sorted(all, one => one?.MethodName);

    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> all) where T : notnull, ITestCase =>
        Sorted(all, one => one.TestCaseDisplayName);

    private static T[] Sorted<T>(IEnumerable<T> all, Func<T, string?> name)
    {
        T[] sorted = [.. all.OrderBy(name, StringComparer.Ordinal)];
        if (s_seed is { } seed) new Random(seed).Shuffle(sorted);
        return sorted;
    }
}
