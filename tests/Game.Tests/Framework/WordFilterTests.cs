using Framework;

namespace Game.Tests;

public class WordFilterTests : GameTest
{
    [Theory]
    [InlineData("ab,abc,", "xABcx", "x**cx")]
    [InlineData("bad,", "b a&d", "* *&*")]
    [InlineData("bad,", "babad bad!", "ba*** ***!")]
    [InlineData("坏人,", "大坏人坏", "大**坏")]
    [InlineData("abc,b,", "ab", "ab")] // the end cuts a longer word off: what lies in it is not looked for
    [InlineData("bad", "bad", "bad")] // a word counts once its comma is reached
    [InlineData("", "bad", "bad")]
    [InlineData("bad,", "", "")]
    public void ForbiddenWordsAreStarred(string words, string text, string filtered)
    {
        var filter = WordFilter.Create(words);
        Assert.Equal(filtered, filter.FilterSensitiveWords(text));
        Assert.Equal(filtered != text, filter.HasSensitiveWords(text));
    }

    [Fact]
    public void LongWordsAreCut()
    {
        var filter = WordFilter.Create(new string('a', 25) + ",");
        Assert.True(filter.HasSensitiveWords(new string('a', 21)));
        Assert.Single(Errors);
    }
}
