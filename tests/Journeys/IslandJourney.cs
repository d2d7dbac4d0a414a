/*
 * Has Ben place and delete a boat by requests to the server, and watches through Ana's running
 * game that it appears and goes.
 */
namespace Quorrin.Journeys;

public class IslandJourney
{
    // The first entry of the catalogue of vehicles, on the building meadow.
    private const string Uid = "Vehicle_360_-3_80";

    [Fact]
    public void What_somebody_else_puts_on_the_island_appears_and_goes_without_reloading()
    {
        using var ana = new Game(player: "ana", size: "800x450", arguments: ["--hour", "11"]);
        ana.WaitForScene("Metaverse");
        ana.WaitUntil("the island and its region", () => ana.Ask("island").GetBoolean() && ana.Ask("regions").GetArrayLength() > 0, 90);

        // Type and place make up the Uid above, Vehicle_360_-3_80, by which the boat is counted
        // and deleted; change them together.
        var boat = new { assetId = "boat", itemType = "Vehicle", subState = 0, x = 360, y = -3, z = 80 };
        ana.Servers.PostAs("ben", "create_map_object", boat);
        ana.WaitUntil("Ben's boat", () => CountBoats() == 1);

        ana.Servers.PostAs("ben", $"delete_map_object/{Uid}", new { });
        ana.WaitUntil("the boat to go", () => CountBoats() == 0);

        int CountBoats() => ana.Ask($"placed {Uid}").GetInt32();
    }
}
