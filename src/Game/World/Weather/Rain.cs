using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Falling rain around its object: copies of one tile of drops, which keep their places in the world and slide down.</summary>
public class Rain : Script
{
    private const float Tile = 8;
    private const int TilesAcross = 4;
    private const int DropsInTile = 260;
    private const float Speed = 11;
    private const float FadeSeconds = 2;

    // Rooms lie high above the island.
    private const float SkyHeight = 15;

    // Right before the lens, a drop would be as long as a tree.
    private const float ClearBeforeLens = 5;

    private static readonly Lazy<Mesh> s_drops = new(MakeDrops);
    private static readonly Lazy<Material> s_water = new(MakeWater);

    private static readonly ParticleLook s_splashes = new()
    {
        Loops = true,
        PerSecond = 170,
        LifeSeconds = (0.2f, 0.3f),
        Size = (0.035f, 0.06f),
        Speed = (0.9f, 1.5f),
        Spread = 0.35f,
        StartRadius = 1,
        Gravity = 9,
        Colors = new([(0, Color.Parse("E4F4FF"))]),
    };

    private SceneObject _outside = null!, _curtain = null!;
    private SoundSource _sound = null!;
    private float _seconds;

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        _sound.Clip = await GameSounds.ReadTrack("rain");
        _sound.Play();
    });

    protected override void OnLateFrame()
    {
        _seconds += Time.Delta;
        var isOutside = Position.Y < SkyHeight;
        _outside.SetActive(isOutside);
        _sound.Volume = PlayerData.LoadLast().sfx_volume * MathF.Min(1, _seconds / FadeSeconds) * (isOutside ? 1 : 0.3f);

        var fallen = (float)(Time.Now * Speed % Tile);
        var corner = new Vector3(MathF.Round(Position.X / Tile) * Tile, Position.Y - fallen, MathF.Round(Position.Z / Tile) * Tile);
        _curtain.Transform.SetPose(corner, Quaternion.Identity);
    }

    public void Compose()
    {
        _sound = Object.Add<SoundSource>();
        _sound.Loops = true;
        _sound.FadeSeconds = FadeSeconds;
        _sound.Volume = 0;
        _outside = new SceneObject("Outside", Object);
        _curtain = new SceneObject("Drops", _outside);
        for (var i = 0; i < TilesAcross * TilesAcross * 2; i++)
            AddTile(new Vector3(
                i % TilesAcross - TilesAcross / 2, i / (TilesAcross * TilesAcross), i / TilesAcross % TilesAcross - TilesAcross / 2));

        // The ball in which they begin is pressed flat onto the ground.
        var splashes = new SceneObject("Splashes", _outside);
        splashes.Transform.LocalPosition = new Vector3(0, 0.04f, 2);
        splashes.Transform.LocalScale = new Vector3(8, 0.01f, 8);
        splashes.Add<ParticleEffect>().Look = s_splashes;
    }

    private void AddTile(Vector3 place) => new SceneObject("Tile", _curtain).Add<MeshRenderer>(tile =>
    {
        tile.Transform.LocalPosition = place * Tile;
        tile.Mesh = s_drops.Value;
        tile.Material = s_water.Value;
        tile.CastsShadows = false;
        tile.ReceivesShadows = false;
    });

    private static Material MakeWater()
    {
        var water = new Material("Rain") { Color = Color.Parse("DDEEFF80") };
        water.SetBlendMode(BlendMode.Fade);
        water.SetNumber("_LensFade", ClearBeforeLens);
        return water;
    }

    // Each drop is a needle with three sides, lit like the ground whichever side one sees.
    private static Mesh MakeDrops()
    {
        var chance = new Chance(seed: 3);
        var points = new List<Vector3>();
        var indices = new List<int>();
        for (var drop = 0; drop < DropsInTile; drop++)
        {
            var foot = new Vector3(chance.Value, chance.Value, chance.Value) * Tile;
            var tip = points.Count;
            points.Add(foot + Vector3.UnitY * chance.Range(0.35f, 0.6f));
            for (var side = 0; side < 3; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / 3);
                points.Add(foot + new Vector3(cos, 0, sin) * 0.009f);
                indices.AddRange(tip, tip + 1 + (side + 1) % 3, tip + 1 + side);
            }
        }

        return new Mesh { Name = "Rain", Points = [.. points], Indices = [.. indices], Normals = [.. points.Select(_ => Vector3.UnitY)] };
    }
}
