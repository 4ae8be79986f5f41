/*
 * Adds or replaces an XML attribute; a null value removes it.
 */
using System.Xml.Linq;

namespace Mirad;

public static class SecurityElementEx
{
    public static void SetAttribute(this XElement se, string name, string value) => se.SetAttributeValue(name, value);
}
