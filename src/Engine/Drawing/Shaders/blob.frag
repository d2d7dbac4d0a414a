#include "frame.glsl"
#include "handed.glsl"
#include "depths.glsl"

flat in vec4 middleAndDrop;
flat in vec4 axes;
flat in vec4 shadeAndCorners;
flat in vec4 standing;

out vec4 result;

float heightAt(vec2 spot)
{
    return (eyeToWorld * vec4(placeAt(spot), 1.0)).y;
}

void main()
{
    float hasFeet = standing.w;
    vec2 spot = gl_FragCoord.xy * pixel.xy;
    vec3 place = placeAt(spot);
    vec3 way = (eyeToWorld * vec4(place, 1.0)).xyz - middleAndDrop.xyz;

    // Only ground takes it. The foot of a trunk is as low, but faces aside.
    vec3 normal = mat3(eyeToWorld) * normalAt(spot, pixel.xy, place);
    float ground = smoothstep(0.35, 0.7, normal.y);

    // So does the side of a paving stone, which is lower than what stands on it.
    ground = max(ground, hasFeet * (1.0 - smoothstep(0.03, 0.08, abs(way.y))));

    // Nor does a ledge in a cliff, where it goes up and down within a hand's breadth. A stair below a shoe is not as low.
    vec2 hand = vec2(0.0, max(pixel.y, 0.06 * lens.y / place.z));
    vec2 steps = abs(vec2(heightAt(spot + hand), heightAt(spot - hand)) - (way.y + middleAndDrop.y));
    ground *= 1.0 - step(way.y, -0.15) * smoothstep(0.07, 0.11, min(steps.x, steps.y));

    // Round below trees and people, nearly square below houses.
    vec2 shares = vec2(dot(way.xz, axes.xy), dot(way.xz, axes.zw));
    vec2 squares = shares * shares;
    float away = mix(squares.x + squares.y, dot(squares, squares), shadeAndCorners.a);

    // Ground that rises beside a person takes it, too, as long as it is one slope.
    float rise = hasFeet > 0.0 ? min(way.y, dot(way + middleAndDrop.xyz - standing.xyz, normal)) : way.y;

    float amount = (1.0 - smoothstep(0.15, 1.0, away)) * (1.0 - smoothstep(0.06, 0.14, rise));
    amount *= ground * (1.0 - smoothstep(0.3, 1.0, -way.y / middleAndDrop.w));
    result = vec4(mix(vec3(1.0), shadeAndCorners.rgb, amount), 1.0);
}
