using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Two fills side by side, each with its share of the whole.</summary>
public class TwoProgressBar : Script
{
    public Bar fillLeft = null!, fillRight = null!;

    public void UpdateBar(
        float currentValueLeft, float maxValueLeft, float currentValueRight, float maxValueRight, float percentageLeft,
        float percentageRight)
    {
        fillLeft.FillAmount = maxValueLeft == 0 ? 0 : currentValueLeft / maxValueLeft * percentageLeft;
        fillRight.FillAmount = maxValueRight == 0 ? 0 : currentValueRight / maxValueRight * percentageRight;
    }
}
