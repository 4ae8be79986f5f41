namespace Mirad;

public static partial class EasyMath
{
    public static class Binomial
    {
        /// <summary>The binomial coefficient; correct up to n = 16.</summary>
        public static uint C(uint n, uint k)
        {
            if (n == 0) return 1;
            if (n < k) return 0;
            var fixedPart = k < n / 2 ? n - k : k;
            return Factorial.CalculateFactorialRange(n, fixedPart) / Factorial.CalculateFactorial(n - fixedPart);
        }

        /// <summary>The weight of a control point without its factor <see cref="C"/>; -1 outside 0 to 1.</summary>
        public static float BinomialNormalizeExpansion(float t, uint n, uint k) =>
            t is >= 0f and <= 1f && n >= k ? MathF.Pow(t, k) * (n == k ? 1f : MathF.Pow(1f - t, n - k)) : -1f;
    }
}
