#include "frame.glsl"

layout(location = 0) in vec3 point;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;         // sRGB; baked occlusion
layout(location = 3) in vec4 surface;       // gloss, emission, sway, translucency
layout(location = 4) in vec2 textureSpot;
layout(location = 5) in vec4 row0;          // rows of the object's matrix
layout(location = 6) in vec4 row1;
layout(location = 7) in vec4 row2;
layout(location = 8) in vec4 tint;          // linear; alpha

out vec3 worldPlace;
out vec3 worldNormal;
out vec4 albedo;
out vec4 material;
out vec2 spotInTexture;
out float opacity;

// The depth pass must give exactly the same depth as the colour pass.
invariant gl_Position;

vec3 toLinear(vec3 c)
{
    return c * (c * (c * 0.305306 + 0.682171) + 0.012523);
}

vec2 windAt(float phase, float height)
{
    float time = eyeAndTime.w;
    return vec2(sin(time * 1.3 + phase) * 0.05 + sin(time * 2.7 + phase * 2.3 + height * 3.0) * 0.02,
                cos(time * 1.1 + phase * 1.4) * 0.035);
}

void main()
{
    vec4 local = vec4(point, 1.0);
    vec3 place = vec3(dot(row0, local), dot(row1, local), dot(row2, local));
    place.xz += surface.z * windAt(row0.w * 0.7 + row2.w * 0.9, point.y);

    worldPlace = place;
    worldNormal = normalize(vec3(dot(row0.xyz, normal), dot(row1.xyz, normal), dot(row2.xyz, normal)));
    albedo = vec4(toLinear(color.rgb) * tint.rgb, color.a);
    material = surface;
    spotInTexture = textureSpot;
    opacity = tint.a;
    gl_Position = worldToClip * vec4(place, 1.0);
#ifdef MIRRORED
    gl_ClipDistance[0] = place.y - fog.w;   // the mirror shows only what stands above the water
#endif
}
