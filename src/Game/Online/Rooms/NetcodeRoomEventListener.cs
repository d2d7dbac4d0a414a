using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>Carries a client from the room into the match when the server starts it.</summary>
public class NetcodeRoomEventListener : Component
{
    private NetcodeRoom _netcodeRoom = null!;

    protected override void OnCreate()
    {
        _netcodeRoom = Get<NetcodeRoom>()!;
        _netcodeRoom.OnRpcLoadScene.Add(LoadMatch);
    }

    private void LoadMatch(string scene)
    {
        _netcodeRoom.OnRpcLoadScene.Remove(LoadMatch);
        GetAbove<RoomNetwork>()!.EnterMatch(scene);
    }
}
