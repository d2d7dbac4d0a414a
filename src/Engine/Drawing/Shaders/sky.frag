#include "frame.glsl"
#include "handed.glsl"
#include "sky.glsl"

in vec3 way;
out vec4 result;

float randomOf(vec3 cell)
{
    cell = fract(cell * vec3(0.1031, 0.1030, 0.0973));
    cell += dot(cell, cell.yxz + 33.33);
    return fract((cell.x + cell.y) * cell.z);
}

// One star at most in each cell of a grid around the eye.
float starsIn(vec3 direction)
{
    vec3 place = direction * 70.0;
    vec3 cell = floor(place);
    vec3 inCell = vec3(randomOf(cell + 7.0), randomOf(cell + 13.0), randomOf(cell + 29.0)) * 0.6 + 0.2;
    float away = length(place - cell - inCell);
    float light = smoothstep(0.24, 0.02, away) * 1.1 * (0.4 + 0.6 * randomOf(cell + 3.0));
    return step(0.955, randomOf(cell)) * light * smoothstep(0.03, 0.25, direction.y);
}

void main()
{
    vec3 direction = normalize(way);
    vec3 color = hazeIn(direction);

    float towardsDisc = dot(direction, discDirection.xyz);
#ifdef STARS
    float inDisc = smoothstep(0.99925, 0.99940, towardsDisc);
    color += vec3(0.9, 0.93, 1.0) * starsIn(direction) * disc.w * (1.0 - inDisc);
    color += disc.rgb * vec3(0.5, 0.75, 1.1) * 0.085 * pow(max(towardsDisc, 0.0), 70.0) * disc.w;
#else
    float inDisc = smoothstep(0.99955, 0.99972, towardsDisc);
#endif
    result = vec4(color + disc.rgb * inDisc, 1.0);
}
