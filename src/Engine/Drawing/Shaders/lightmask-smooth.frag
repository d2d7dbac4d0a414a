// Averages blocks of 4 x 4 pixels, without mixing near things with far ones.
#include "frame.glsl"
#include "depths.glsl"

in vec2 spot;
out vec2 result;

uniform sampler2D source;
uniform vec2 texel;

void main()
{
    float own = metresOf(textureLod(depths, spot, 0.0).r);
    vec2 sum = vec2(0.0);
    float weights = 0.0;
    for (int y = -2; y < 2; y++)
        for (int x = -2; x < 2; x++)
        {
            vec2 beside = spot + (vec2(x, y) + 0.5) * texel;
            float gap = abs(metresOf(textureLod(depths, beside, 0.0).r) - own);
            float weight = clamp(2.0 - gap / (0.07 + own * 0.012), 0.002, 1.0);
            sum += texture(source, beside).rg * weight;
            weights += weight;
        }
    result = sum / weights;
}
