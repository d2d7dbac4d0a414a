/*
 * Asks the master server for the list of shared-world servers, and reads and changes the island's
 * cubes and map objects. The static methods are the way in: most pass the task of an instance
 * method to RunTask, while a few build the request in place. Bodies hold the details of a change,
 * but a single object is named by a uid that goes into the endpoint. Replies are handed to the
 * caller and no copy of the island is kept here, so whoever shows the island must apply them.
 */
namespace KorvelEngine.Game;

// The servers of the shared world, and the island that players change together.
public partial class SingletonMasterClient
{
    /// <summary>
    /// Asks Endpoints.Servers and keeps the error for the caller. GetServersAwaitable gets the same
    /// reply type from ServersToEnter and drops the error, so the two cannot be swapped freely.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseServers>> Servers(Finish<ClientResponseServers>? finish = null) =>
        RunTask(Instance.ServersAsync(), finish);

    /// <summary>Null when there is no answer; the connection to the shared world reports that.</summary>
    public static Task<ClientResponseServers?> GetServersAwaitable() =>
        RunTaskAwaitable(Instance.Request<ClientResponseServers>(Endpoints.ServersToEnter));

    public static Task<ResultWrapper<ClientResponseLoadMapCubes>> LoadMapCubes(
        ClientRequestLoadMapCubes request, Finish<ClientResponseLoadMapCubes>? finish = null) =>
        RunTask(Instance.LoadMapCubesAsync(request), finish);

    /// <summary>
    /// Sends several cubes in one request. It shares its reply type with UpdateMapCube and
    /// UseMapCubes, so the reply does not show which of the three was asked; the endpoint and the
    /// body make the difference.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseUpdate>> UpdateMapCubes(
        ClientRequestUpdateMapCubes item, Finish<ClientResponseUpdate>? finish = null) =>
        RunTask(Instance.UpdateMapCubesAsync(item), finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> UpdateMapCube(
        ClientRequestUpdateMapCube item, Finish<ClientResponseUpdate>? finish = null) =>
        RunTask(Instance.UpdateMapCubeAsync(item), finish);

    /// <summary>
    /// Builds its request in place, as Estate does, so there is no instance method to call for a
    /// bare task.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseUpdate>> UseMapCubes(
        ClientRequestUseMapCubes cells, Finish<ClientResponseUpdate>? finish = null) =>
        RunTask(Instance.Request<ClientResponseUpdate>(Endpoints.UseMapCubes, cells), finish);

    public static Task<ResultWrapper<ClientResponseEstate>> Estate(Finish<ClientResponseEstate>? finish = null) =>
        RunTask(Instance.Request<ClientResponseEstate>(Endpoints.Estate), finish);

    /// <summary>
    /// The reply for a group is a ClientResponseCreate. Code that needs the created object itself
    /// gets a MongoMapObject from CreateMapObject, which takes one at a time.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseCreate>> CreateMapObjects(
        ClientRequestCreateMapObjects mapObjects, Finish<ClientResponseCreate>? finish = null) =>
        RunTask(Instance.CreateMapObjectsAsync(mapObjects), finish);

    public static Task<ResultWrapper<MongoMapObject>> CreateMapObject(
        ClientRequestCreateMapObject mapObject, Finish<MongoMapObject>? finish = null) =>
        RunTask(Instance.CreateMapObjectAsync(mapObject), finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> UpdateMapObjects(
        ClientRequestUpdateMapObjects request, Finish<ClientResponseUpdate>? finish = null) =>
        RunTask(Instance.UpdateMapObjectsAsync(request), finish);

    /// <summary>
    /// Only the uid identifies what is deleted. The caller removes its own copy of the object, best
    /// after the wrapper shows no error.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseDelete>> DeleteMapObject(string uid, Finish<ClientResponseDelete>? finish = null) =>
        RunTask(Instance.DeleteMapObjectAsync(uid), finish);

    public static Task<ResultWrapper<ClientResponseFindMapObject>> FindMapObject(
        string uid, Finish<ClientResponseFindMapObject>? finish = null) =>
        RunTask(Instance.FindMapObjectAsync(uid), finish);

    public static Task<ResultWrapper<ClientResponseLoadMapObjects>> LoadMapObjects(
        ClientRequestLoadMapObjects request, Finish<ClientResponseLoadMapObjects>? finish = null) =>
        RunTask(Instance.LoadMapObjectsAsync(request), finish);

    /// <summary>
    /// Differs from LoadMapObjects in the request that selects the objects. Both give a
    /// ClientResponseLoadMapObjects, so one piece of code can take in either reply.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseLoadMapObjects>> LoadMapObjectsOfAccount(
        ClientRequestLoadMapObjectsOfAccount request, Finish<ClientResponseLoadMapObjects>? finish = null) =>
        RunTask(Instance.LoadMapObjectsOfAccountAsync(request), finish);

    public Task<ClientResponseServers?> ServersAsync() => Request<ClientResponseServers>(Endpoints.Servers);

    public Task<ClientResponseLoadMapCubes?> LoadMapCubesAsync(ClientRequestLoadMapCubes request) =>
        Request<ClientResponseLoadMapCubes>(Endpoints.LoadMapCubes, request);

    public Task<ClientResponseUpdate?> UpdateMapCubesAsync(ClientRequestUpdateMapCubes item) =>
        Request<ClientResponseUpdate>(Endpoints.UpdateMapCubes, item);

    public Task<ClientResponseUpdate?> UpdateMapCubeAsync(ClientRequestUpdateMapCube item) =>
        Request<ClientResponseUpdate>(Endpoints.UpdateMapCube, item);

    public Task<ClientResponseCreate?> CreateMapObjectsAsync(ClientRequestCreateMapObjects mapObjects) =>
        Request<ClientResponseCreate>(Endpoints.CreateMapObjects, mapObjects);

    public Task<MongoMapObject?> CreateMapObjectAsync(ClientRequestCreateMapObject mapObject) =>
        Request<MongoMapObject>(Endpoints.CreateMapObject, mapObject);

    public Task<ClientResponseUpdate?> UpdateMapObjectsAsync(ClientRequestUpdateMapObjects request) =>
        Request<ClientResponseUpdate>(Endpoints.UpdateMapObjects, request);

    /// <summary>
    /// For puts the uid into the endpoint, and no body is sent. With the uid "a1" the request goes
    /// to DeleteMapObject.For("a1").
    /// </summary>
    public Task<ClientResponseDelete?> DeleteMapObjectAsync(string uid) =>
        Request<ClientResponseDelete>(Endpoints.DeleteMapObject.For(uid));

    /// <summary>
    /// Like the deletion, this names the object in the endpoint. The two take the same argument and
    /// differ only in endpoint and reply type, so take care when copying one from the other.
    /// </summary>
    public Task<ClientResponseFindMapObject?> FindMapObjectAsync(string uid) =>
        Request<ClientResponseFindMapObject>(Endpoints.FindMapObject.For(uid));

    public Task<ClientResponseLoadMapObjects?> LoadMapObjectsAsync(ClientRequestLoadMapObjects request) =>
        Request<ClientResponseLoadMapObjects>(Endpoints.LoadMapObjects, request);

    public Task<ClientResponseLoadMapObjects?> LoadMapObjectsOfAccountAsync(ClientRequestLoadMapObjectsOfAccount request) =>
        Request<ClientResponseLoadMapObjects>(Endpoints.LoadMapObjectsOfAccount, request);
}
