/*
 * Types into a text field through clicks and key presses and compares the text that results:
 * editing keys, sending and discarding, filtering, the length limit and accents that arrive
 * separately. A field has to be clicked first, since typing goes to what has the focus.
 */
using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests.Interface;

public class TextFieldTests
{
    [Theory]
    [InlineData("Xin chào, 你好 🙂", "", "Xin chào, 你好 🙂")]
    [InlineData("Xin chào 🙂", "Backspace Backspace", "Xin chào")]
    [InlineData("one two three", "^Backspace", "one two ")]
    [InlineData("one two three", "^LeftArrow ^LeftArrow ^Delete", "one three")]
    [InlineData("one two", "Home +^RightArrow ^X End ^V", "twoone ")]
    [InlineData("abc", "^A ^C End ^V ^V", "abcabcabc")]
    [InlineData("abc", "Backspace Backspace ^Z", "ab")]
    [InlineData("abc", "Backspace ^Z ^Y", "ab")]
    public void Keys_do_what_hands_expect(string typed, string keys, string expected)
    {
        using var world = new InterfaceWorld();
        var field = world.Canvas.AddField("Say").At(0, 0);
        world.Click(50, 60);
        world.Type(typed);
        foreach (var key in keys.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var modifiers = (key.Contains('^') ? KeyModifiers.Control : 0) | (key.Contains('+') ? KeyModifiers.Shift : 0);
            // The marks are trimmed off and the rest must be a name in Key, or parsing throws.
            world.Type(Enum.Parse<Key>(key.Trim('^', '+')), modifiers);
        }

        Assert.Equal(expected, field.Text);
    }

    [Fact]
    public void A_half_typed_line_is_never_sent()
    {
        using var world = new InterfaceWorld();
        var field = world.Canvas.AddField("").At(0, 0);
        var sent = new List<string>();
        field.EditEnded.Add(text =>
        {
            // An edit that ends empty is not counted as sent, and clearing the field keeps "hello"
            // out of the next line.
            if (text.Length > 0) sent.Add(text);
            field.Text = "";
        });

        world.Click(50, 30);
        world.Type("hello");
        world.Type(Key.Escape);
        Assert.Empty(sent);
        Assert.False(field.HasFocus);

        world.Click(50, 30);
        world.Type("hello");
        world.Type(Key.Return);
        world.Click(50, 30);
        world.Type("again");
        // A click elsewhere ends the edit and sends the text as Return does. Only Escape discards
        // it.
        world.Click(900, 900);
        Assert.Equal(["hello", "again"], sent);
    }

    [Fact]
    public void A_page_of_text_goes_into_one_line_and_the_filter_sees_every_letter()
    {
        using var world = new InterfaceWorld();
        var field = world.Canvas.AddField("").At(0, 0);
        // Returning '\0' drops the letter, so the "1" vanishes and leaves two spaces behind.
        field.Filter = (_, _, letter) => char.IsDigit(letter) ? '\0' : char.ToUpperInvariant(letter);
        field.MaxLength = 5000;
        // Setting the text from within its own change event must neither loop nor disturb the
        // paste.
        field.TextChanged.Add(text => field.Text = text);

        Clipboard.Text = string.Concat(Enumerable.Repeat("One 1 line of a long letter.\r\n", 300));
        world.Click(50, 30);
        world.Type(Key.V, KeyModifiers.Control);
        // Each repetition leaves 28 letters, with its line break turned into one space. That makes
        // 8400 in all, so the limit cuts the paste.
        Assert.Equal(5000, field.Text.Length);
        Assert.StartsWith("ONE  LINE OF A LONG LETTER. ONE  LINE", field.Text);
    }

    [Fact]
    public void A_tone_that_comes_after_its_letter_joins_it_and_takes_no_room()
    {
        using var world = new InterfaceWorld();
        var name = world.Canvas.AddField("").At(0, 0);
        name.MaxLength = 5;
        world.Click(50, 30);
        world.Type("HA");
        world.Type("\u0300");
        // Seven chars arrive in all, but the accents merge with À and ế, so the text fits the
        // limit of 5.
        Clipboard.Text = " Tê\u0301";
        world.Type(Key.V, KeyModifiers.Control);
        Assert.Equal("HÀ Tế", name.Text);
    }
}
