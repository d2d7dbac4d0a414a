// A box around the ground that one thing darkens, pushed a little away from the sun.
#include "frame.glsl"
#define HANDSON
#include "handed.glsl"
#include "point.glsl"

uniform vec4 foot;                          // middle and half size of the thing from above
uniform vec2 heights;                       // of the thing; how far below it the ground may be
uniform float isVeil;                       // 1 for what is see-through, as much as its tint tells
uniform float hasFeet;                      // 1 for people and animals
uniform float isBall;                       // 1 for what has no upper side and may roll

flat out vec4 middleAndDrop;
flat out vec4 axes;                         // turn metres from the middle into shares of the radius
flat out vec4 shadeAndCorners;
flat out vec4 standing;                     // where; 1 for people and animals

const float FARTHEST = 70.0;
const float TOP = 0.14;                     // metres from the foot of the thing to the top of the box
const float STEEPEST = 2.5;                 // metres that ground rises on each metre
const float NEAREST = -0.9999;              // depth; nothing of the box is cut off there

void main()
{
    vec4 local = vec4(foot.x, 0.0, foot.y, 1.0);
    vec3 middle = vec3(dot(row0, local), dot(row1, local), dot(row2, local));
    standing = vec4(middle, hasFeet);
    handOn();
    vec2 radius = foot.zw * 1.1 + 0.14;
    float size = length(row1.xyz), upright = mix(row1.y, size, isBall);
    vec2 across = mix(vec2(row0.x, row2.x), vec2(size, 0.0), isBall) * radius.x;
    vec2 along = mix(vec2(row0.z, row2.z), vec2(0.0, size), isBall) * radius.y;
    middle.xz -= sunDirection.xz * min(heights.x * 0.16, 0.55 * min(radius.x, radius.y)) * upright;

    vec3 lit = skyLight.rgb + sunLight.rgb * max(sunDirection.y, 0.3);
    float strength = 0.8 * (1.0 - smoothstep(FARTHEST * 0.6, FARTHEST, distance(middle, eyeAndTime.xyz)));
    strength *= mix(1.0, tint.a, isVeil);
    middleAndDrop = vec4(middle, heights.y);
    axes = vec4(across / dot(across, across), along / dot(along, along));
    shadeAndCorners = vec4(mix(vec3(1.0), 0.85 * skyLight.rgb / lit, strength), smoothstep(1.5, 2.2, radius.x));

    // What lies on its side or is too far away shrinks to nothing.
    float shown = strength > 0.0 && upright > 0.8 * size ? 1.0 : 0.0;
    vec2 beside = across * point.x + along * point.z;
    show(middle + vec3(beside.x, mix(-heights.y, TOP, point.y), beside.y) * shown);

    // What hides the whole box fails the depth test and need not be worked out, so all of the box takes the depth of its nearest corner.
    // Where somebody stands on a slope, the ground beside them rises above the box.
    vec3 ahead = eyeToWorld[2].xyz;
    float top = max(TOP, hasFeet * STEEPEST * size * max(radius.x, radius.y));
    float metres = dot(middle - eyeAndTime.xyz, ahead) - abs(dot(across, ahead.xz)) - abs(dot(along, ahead.xz));
    metres += min(top * ahead.y, -heights.y * ahead.y);
    vec4 nearest = worldToClip * vec4(eyeAndTime.xyz + ahead * max(metres, 0.01), 1.0);
    gl_Position.z = max(nearest.z / nearest.w, NEAREST) * gl_Position.w;
}
