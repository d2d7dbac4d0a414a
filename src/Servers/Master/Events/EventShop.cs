/*
 * Sells the offers of the current season and records each sale as a row in shop_sales. Show works
 * out the remaining stock from these rows, and Buy checks them before it takes points and gives
 * the item. A slot is the offer's position in ShopOffers, so changing that order during a season
 * would assign past sales to other items.
 */
namespace Quorrin.Servers.Master;

/// <summary>A few things for won points, each in a small number for all players together and once for each player.</summary>
internal static class EventShop
{
    public static ClientEventShopResponsePrizes Show(RequestContext context)
    {
        // Sorted by time, so that the last sale in a slot gives its updatedAt; a slot without
        // sales shows the start of the season.
        var sales = context.Data.All(
            "SELECT slot, account_id, sold_at FROM shop_sales WHERE season = ?1 ORDER BY sold_at",
            row => (Slot: row.GetInt32(0), Buyer: row.GetString(1), At: row.GetUtc(2)), context.Season.Number).ToLookup(sale => sale.Slot);

        var shelves = context.Server.Rewards.ShopOffers.Select((offer, slot) => new MongoEventShopPrizeDefinition
        {
            prizeReferenceId = context.Server.Rewards.DefinitionOf(offer.item),
            updatedAt = sales[slot].Select(sale => sale.At).LastOrDefault(context.Season.Start),
            amount = offer.stock - sales[slot].Count(),
            startAmount = offer.stock,
            cost = offer.price,
            slotIndex = slot,
            buyerIds = [.. sales[slot].Select(sale => sale.Buyer)],
        });
        return new() { prizeDefinitions = [.. shelves] };
    }

    public static Done Buy(RequestContext context, ClientEventShopRequestBuyItem request)
    {
        // A negative slot or one past the end gives null here and is refused.
        var offer = context.Server.Rewards.ShopOffers.ElementAtOrDefault(request.slotIndex)
            ?? throw Refusal.Missing("The shop does not have this.");
        var season = context.Season.Number;
        // Counts the sales to all players; the insert below sees to the limit of one for each,
        // since its key includes the account.
        var soldSoFar = context.Data.Number("SELECT count(*) FROM shop_sales WHERE season = ?1 AND slot = ?2", season, request.slotIndex);
        if (soldSoFar >= offer.stock) throw new Refusal("This is sold out.");

        var sold = context.Run(
            "INSERT OR IGNORE INTO shop_sales (account_id, season, slot, sold_at) VALUES (?1, ?2, ?3, ?4)",
            season, request.slotIndex, context.Now);
        if (sold == 0) throw new Refusal("You have bought this already. There is one for each player.");

        WonPoints.Spend(context, offer.price);
        Inventory.GivePrize(context, context.Server.Rewards.DefinitionOf(offer.item));
        return new();
    }
}
