using Corvane.Netcode.Transport;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Lets a pet think and walk in its owner's game only. Everywhere else it goes where that game says.</summary>
public class PetNetwork : NetworkComponent, INetworkAuthoritative
{
    public Component[] AuthComponents = [];

    public void OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp) => Run(() =>
    {
        foreach (var component in AuthComponents) component.Enabled = authority;
    });
}
