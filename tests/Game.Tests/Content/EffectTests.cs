/*
 * Follows each effect id through the table to the XML source of the effect and fails if any
 * particles there are set to loop.
 */
using System.Xml.Linq;

namespace Game.Tests.Content;

public class EffectTests : GameTest
{
    /// <summary>Nobody stops these: each is started and forgotten.</summary>
    [Theory]
    [InlineData(11, 12, 22, 27, 31, 32, 34, 42, 43, 46, 49, 51, 52, 53, 54)]
    public void WhatIsStartedAndForgottenEndsByItself(params int[] ids)
    {
        LoadDesign();
        var endless = ids.Where(id =>
        {
            string name = Path.GetFileNameWithoutExtension(Tables.effectConfig.GetItem(id)!.path);
            var effect = XDocument.Load(Path.Combine(Sources.Content, "effects", name + ".xml"));
            // A missing attribute becomes null, which is not true, so it counts as not looping.
            return effect.Descendants().Any(static particles => (bool?)particles.Attribute("loops") == true);
        });
        Assert.Empty(endless);
    }
}
