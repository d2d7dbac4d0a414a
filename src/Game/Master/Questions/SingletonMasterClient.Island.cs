namespace KorvelEngine.Game;

// The servers of the shared world, and the island that players change together.
public partial class SingletonMasterClient
{
    public static Task<ResultWrapper<ClientResponseServers>> Servers(Finish<ClientResponseServers>? finish = null) =>
        Ask(Endpoints.Servers, null, finish);

    /// <summary>Null when there is no answer; the connection to the shared world says so then.</summary>
    public static async Task<ClientResponseServers?> GetServersAwaitable() => (await Servers()).Result;

    public static Task<ResultWrapper<ClientResponseLoadMapCubes>> LoadMapCubes(
        ClientRequestLoadMapCubes request, Finish<ClientResponseLoadMapCubes>? finish = null) =>
        Ask(Endpoints.LoadMapCubes, request, finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> UpdateMapCubes(
        ClientRequestUpdateMapCubes item, Finish<ClientResponseUpdate>? finish = null) =>
        Ask(Endpoints.UpdateMapCubes, item, finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> UpdateMapCube(
        ClientRequestUpdateMapCube item, Finish<ClientResponseUpdate>? finish = null) =>
        Ask(Endpoints.UpdateMapCube, item, finish);

    public static Task<ResultWrapper<ClientResponseCreate>> CreateMapObjects(
        ClientRequestCreateMapObjects mapObjects, Finish<ClientResponseCreate>? finish = null) =>
        Ask(Endpoints.CreateMapObjects, mapObjects, finish);

    public static Task<ResultWrapper<MongoMapObject>> CreateMapObject(
        ClientRequestCreateMapObject mapObject, Finish<MongoMapObject>? finish = null) =>
        Ask(Endpoints.CreateMapObject, mapObject, finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> UpdateMapObjects(
        ClientRequestUpdateMapObjects request, Finish<ClientResponseUpdate>? finish = null) =>
        Ask(Endpoints.UpdateMapObjects, request, finish);

    public static Task<ResultWrapper<ClientResponseDelete>> DeleteMapObject(string uid, Finish<ClientResponseDelete>? finish = null) =>
        Ask(Endpoints.DeleteMapObject.For(uid), null, finish);

    public static Task<ResultWrapper<ClientResponseFindMapObject>> FindMapObject(
        string uid, Finish<ClientResponseFindMapObject>? finish = null) =>
        Ask(Endpoints.FindMapObject.For(uid), null, finish);

    public static Task<ResultWrapper<ClientResponseLoadMapObjects>> LoadMapObjects(
        ClientRequestLoadMapObjects request, Finish<ClientResponseLoadMapObjects>? finish = null) =>
        Ask(Endpoints.LoadMapObjects, request, finish);

    public static Task<ResultWrapper<ClientResponseLoadMapObjects>> LoadMapObjectsOfAccount(
        ClientRequestLoadMapObjectsOfAccount request, Finish<ClientResponseLoadMapObjects>? finish = null) =>
        Ask(Endpoints.LoadMapObjectsOfAccount, request, finish);
}
