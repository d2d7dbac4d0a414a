/*
 * Pins down the JSON that Json writes and what it tolerates when reading. Egg and Nest are the
 * records: fields with initializers, nullable ones, an enum, a list, a dictionary and a date, with
 * Nest derived from Egg. Writing is compared letter by letter, so a change in order, number format
 * or escaping shows up here.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quorrin.Engine.Tests;

public class JsonTests
{
    private enum Weather { Sun, Rain = 5 }

    private class Egg
    {
        public int size = 3;
        public float weight;
        public bool? boiled;
        public string? name;
    }

    private sealed class Nest : Egg
    {
        public Weather weather;
        public List<Egg>? eggs;
        public Dictionary<string, double> prices = [];
        public DateTime laid = DateTime.MinValue;
        [JsonIgnore] public int secret = 9;
    }

    [Fact]
    public void Records_are_written_in_order_of_declaration_with_everything_in_them()
    {
        var nest = new Nest
        {
            weight = 100,
            name = "Þórs \"nest\"",
            weather = Weather.Rain,
            eggs = [new Egg { boiled = true, weight = 0.1f }],
            prices = { ["b"] = 1e300, ["a"] = -2 },
        };
        // Fields of the base class come first. The enum is written as its number, whole floats and
        // doubles keep a ".0", dictionary entries stay in the order of adding, and the ignored
        // secret is missing.
        Assert.Equal(
            """{"size":3,"weight":100.0,"boiled":null,"name":"Þórs \"nest\"","weather":5,"eggs":"""
            + """[{"size":3,"weight":0.1,"boiled":true,"name":null}],"prices":{"b":1E+300,"a":-2.0},"laid":"0001-01-01T00:00:00"}""",
            Json.Write(nest));
        Assert.Equal("[1,null]", Json.Write(new int?[] { 1, null }));
    }

    [Fact]
    public void Times_of_this_device_are_written_with_their_offset_and_read_as_universal_time()
    {
        var moment = new DateTime(2024, 6, 1, 12, 30, 0, 250, DateTimeKind.Utc);
        Assert.Equal("\"2024-06-01T12:30:00.25Z\"", Json.Write(moment));
        // The offset depends on the machine's time zone, so only its form is checked. A machine on
        // universal time must write an offset too, not "Z".
        Assert.Matches("""^".*[+-]\d\d:\d\d"$""", Json.Write(moment.ToLocalTime()));
        // 14:30 at +02:00 is 12:30 universal time, the moment from above.
        Assert.Equal(moment, Json.Read<Nest>("""{"laid":"2024-06-01T14:30:00.25+02:00"}""")!.laid);
        Assert.Equal(DateTimeKind.Unspecified, Json.Read<Nest>("""{"laid":"2024-06-01T14:30:00"}""")!.laid.Kind);
    }

    /// <summary>
    /// Names match in any case and the last one wins. An explicit null sets size to 0, while a
    /// missing size keeps the 3 of its initializer.
    /// </summary>
    [Theory]
    [InlineData("""{"SIZE":1,"size":2}""", 2, null)]
    [InlineData("""{"Size":1,"unknown":[{}],"boiled":false}""", 1, false)]
    [InlineData("""{"size":null,"boiled":null}""", 0, null)]
    [InlineData("""{"size":4.0}""", 4, null)]
    [InlineData("""{"size":"5"}""", 5, null)]
    [InlineData("{}", 3, null)]
    public void Reading_forgives_what_servers_do(string text, int size, bool? boiled)
    {
        var egg = Json.Read<Egg>(text)!;
        Assert.Equal((size, boiled), (egg.size, egg.boiled));
    }

    [Fact]
    public void No_text_is_no_record_and_bad_text_names_its_place()
    {
        Assert.Null(Json.Read<Egg>(""));
        Assert.Null(Json.Read<Egg>(" null "));
        // ThrowsAny also accepts exceptions derived from JsonException, which Throws would not.
        Assert.ThrowsAny<JsonException>(() => Json.Read<Egg>("{\"size\":"));
        var error = Assert.Throws<JsonException>(() => Json.Read<Nest>("""{"eggs":[{},{"size":"big"}]}"""));
        Assert.Contains("eggs[1].size", error.Message);
    }
}
