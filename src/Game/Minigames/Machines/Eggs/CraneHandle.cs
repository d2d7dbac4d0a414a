using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Swings to and fro; on a grab it fetches the nearest egg and drops it into the chute. Lengths are canvas units, y up.</summary>
public class CraneHandle : Script
{
    /// <summary>The cable with the claw at its end. Its height is the cable's length, and it grows around its middle.</summary>
    public Widget craneImage = null!;

    /// <summary>The egg in the claw.</summary>
    public Image eggSprite = null!;
    public List<Image> listEggs = [];
    public EggGrabMachineAnimation displayPoint = null!;

    public float speedX = 230, speedY = 250, dropSpeed = 36;
    public float MaxLeft, MaxRight, MaxTop, MaxDown;
    public float positionXEggOut, eggSpritePositionBot;

    /// <summary>Ready for a grab.</summary>
    public bool isPickUp = true;
    public bool isDirectionRight = true, isDirectionUp = true;

    /// <summary>False while the egg falls.</summary>
    public bool isDropEgg = true;

    /// <summary>The cable moves instead of the head.</summary>
    public bool isGrabEgg;
    public bool isHoldingEgg;

    /// <summary>1 from the moment an egg is picked.</summary>
    public int turnCount;
    public int indexMinElement;

    private readonly float[] _distanceArray = new float[5];
    private Vector2 _originalPosition;
    private float _positionX, _scaleY, _originalScaleY;
    private float _positionEggSpriteCount, _eggSpriteOriginalPostion;

    /// <summary>That of the machine that is open, or null.</summary>
    public static CraneHandle? instance { get => field == null ? null : field; private set; }

    private float HeadX => craneImage.AnchoredPosition.X;

    protected override void OnCreate() => instance = this;

    protected override void OnFirstFrame()
    {
        _originalPosition = craneImage.AnchoredPosition;
        _originalScaleY = craneImage.Height;
        _eggSpriteOriginalPostion = eggSprite.AnchoredPosition.Y;
    }

    protected override void OnLateFrame()
    {
        if (isDropEgg) Move();

        craneImage.AnchoredPosition = _originalPosition + new Vector2(_positionX, -0.5f * _scaleY);
        craneImage.Height = _originalScaleY + _scaleY;
        if (turnCount == 0 && (HeadX >= MaxRight || HeadX <= MaxLeft)) isDirectionRight = HeadX <= MaxLeft;

        if (craneImage.Height <= MaxTop && isDirectionUp) ArriveAtTop();
        else if (craneImage.Height >= MaxDown && !isDirectionUp) PickEgg();

        if (isHoldingEgg && HeadX < positionXEggOut) DropEgg();
    }

    public void UpdateIsGrabEgg()
    {
        turnCount = 0;
        isGrabEgg = true;
    }

    /// <summary>The egg that is nearest sideways; of two the first.</summary>
    public Image CalculateDistance()
    {
        indexMinElement = 0;
        for (var i = 0; i < listEggs.Count; i++)
        {
            _distanceArray[i] = MathF.Abs(HeadX - listEggs[i].AnchoredPosition.X);
            if (_distanceArray[i] < _distanceArray[indexMinElement]) indexMinElement = i;
        }

        return listEggs[indexMinElement];
    }

    private void Move()
    {
        if (!isGrabEgg)
        {
            _positionX += (isDirectionRight ? speedX : -speedX) * Time.Delta;
            return;
        }

        _scaleY = Math.Clamp(_scaleY + (isDirectionUp ? -speedY : speedY) * Time.Delta, 0, MaxDown - _originalScaleY);

        // On its way down the claw lines up, or the egg would jump into it.
        if (!isDirectionUp) _positionX += (CalculateDistance().AnchoredPosition.X - HeadX) * MathF.Min(1, 6 * Time.Delta);
    }

    private void ArriveAtTop()
    {
        isDirectionUp = false;
        if (turnCount != 1) return;

        isGrabEgg = false;
        isDirectionRight = false;
        isHoldingEgg = true;
        GameSounds.Play("arcade_motor");
    }

    private void PickEgg()
    {
        isDirectionUp = true;
        turnCount = 1;

        var egg = CalculateDistance();
        var look = egg.Get<EggManager>()!;
        egg.Enabled = false;
        eggSprite.Enabled = true;
        eggSprite.Sprite = egg.Sprite;
        displayPoint.SetSprites(look.GetUpSprite(), look.GetDownSprite(), look.GetMainSprite());
        GameSounds.Play("arcade_stop");
    }

    private void DropEgg()
    {
        isDropEgg = false;
        _positionEggSpriteCount -= dropSpeed * Time.Delta;
        eggSprite.AnchoredPosition += Vector2.UnitY * _positionEggSpriteCount;
        if (eggSprite.AnchoredPosition.Y > eggSpritePositionBot) return;

        eggSprite.AnchoredPosition = eggSprite.AnchoredPosition with { Y = _eggSpriteOriginalPostion };
        eggSprite.Enabled = false;
        listEggs[indexMinElement].Enabled = true;
        turnCount = 0;
        _positionEggSpriteCount = 0;
        isDirectionRight = true;
        isHoldingEgg = false;
        isDropEgg = true;

        displayPoint.UpDateGameObjectActive();
        displayPoint.OnEggBroke();
    }
}
