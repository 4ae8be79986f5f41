namespace Mirad;

public static partial class EasyMath
{
    public static class Factorial
    {
        /// <summary>Correct up to 12.</summary>
        public static uint CalculateFactorial(uint num) => CalculateFactorialRange(num, 0);

        /// <summary>The product n * (n - 1) * … * (k + 1).</summary>
        public static uint CalculateFactorialRange(uint n, uint k)
        {
            var product = 1u;
            for (; n > k; n--) product *= n;
            return product;
        }
    }
}
