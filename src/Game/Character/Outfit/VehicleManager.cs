using Quorrin.Engine;

namespace KorvelEngine;

public enum VehicleType { Moped = 0, Scooter = 1 }

/// <summary>Says how a vehicle is ridden, and where the rider belongs.</summary>
public class VehicleManager : Script
{
    public VehicleType vehicleType;
    public Transform? rideRoot;

    public Transform GetRideRootTransform() => rideRoot ?? Transform;

    /// <summary>Moves the seat. A vehicle without one stays as it is.</summary>
    public void SetRideRootTransform(Transform target) => rideRoot?.SetPose(target.Position, target.Rotation);
}
