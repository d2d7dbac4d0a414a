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
    private const float DropRadius = 0.01f;
    private const float Speed = 11;
    private const float FadeSeconds = 2;

    // Rooms lie high above the island.
    private const float SkyHeight = 15;

    // Right before the lens, a drop would be as long as a tree.
    private const float ClearBeforeLens = 5;

    private static readonly Lazy<Mesh> s_drops = new(MakeDrops);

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

    // Metres that a drop drifts aside for each that it falls.
    private const float Slant = 0.12f;

    private static readonly Color s_byDay = Color.Parse("CBD8E660"), s_byNight = Color.Parse("8394B850");

    /// <summary>What all drops wear.</summary>
    public static Material Water { get; } = MakeWater();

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
        _curtain.Transform.SetPose(corner + Vector3.UnitX * (Slant * fallen), Quaternion.Identity);
        Water.Color = Color.Lerp(s_byDay, s_byNight, MathF.Round(Scenery.Main.Air.Light.Stars * 16) / 16);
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
        // Once a tile has fallen by its own height, it has to lie where the one below it lay.
        tile.Transform.LocalPosition = place * Tile - Vector3.UnitX * (Slant * Tile * place.Y);
        tile.Mesh = s_drops.Value;
        tile.Material = Water;
        tile.CastsShadows = false;
        tile.ReceivesShadows = false;
    });

    private static Material MakeWater()
    {
        var water = new Material("Rain", MaterialKind.Picture);
        water.SetBlendMode(BlendMode.Fade);
        water.SetNumber("_LensFade", ClearBeforeLens);
        return water;
    }

    // Each drop is a needle of two crossed triangles, which are seen from both sides.
    private static Mesh MakeDrops()
    {
        var chance = new Chance(seed: 3);
        var points = new List<Vector3>();
        var indices = new List<int>();
        for (var drop = 0; drop < DropsInTile; drop++)
        {
            var foot = new Vector3(chance.Value, chance.Value, chance.Value) * Tile;
            var tip = points.Count;
            points.Add(foot + new Vector3(-Slant, 1, 0) * chance.Range(0.4f, 0.7f));
            points.AddRange(
                foot - Vector3.UnitX * DropRadius, foot + Vector3.UnitX * DropRadius,
                foot - Vector3.UnitZ * DropRadius, foot + Vector3.UnitZ * DropRadius);
            indices.AddRange(tip, tip + 1, tip + 2, tip, tip + 3, tip + 4);
        }

        return new Mesh { Name = "Rain", Points = [.. points], Indices = [.. indices], Normals = [.. points.Select(_ => Vector3.UnitY)] };
    }
}
