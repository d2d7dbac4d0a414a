// What every point of a mesh brings along, and where it is drawn. All vertex shaders use this same code:
// the depth pass must give exactly the same depth as the colour pass.
layout(location = 0) in vec3 point;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;         // sRGB; baked occlusion
layout(location = 3) in vec4 surface;       // gloss, emission, sway, translucency
layout(location = 4) in vec2 textureSpot;
layout(location = 5) in vec4 row0;          // rows of the object's matrix
layout(location = 6) in vec4 row1;
layout(location = 7) in vec4 row2;
layout(location = 8) in vec4 tint;          // linear; alpha

invariant gl_Position;

#ifdef SKINNED
layout(location = 9) in vec4 boneNumbers;   // 1 is bone 255
layout(location = 10) in vec4 boneWeights;
uniform mat4 bones[48];

vec4 skinned(vec4 atRest)
{
    ivec4 n = ivec4(boneNumbers * 255.0 + 0.5);
    mat4 pull = bones[n.x] * boneWeights.x + bones[n.y] * boneWeights.y + bones[n.z] * boneWeights.z + bones[n.w] * boneWeights.w;
    return vec4((pull * atRest).xyz, atRest.w);
}
#else
#define skinned(atRest) (atRest)
#endif

vec3 placeInWorld()
{
    vec4 local = skinned(vec4(point, 1.0));
    vec3 place = vec3(dot(row0, local), dot(row1, local), dot(row2, local));
#ifdef WINDY
    float time = eyeAndTime.w;
    float phase = row0.w * 0.7 + row2.w * 0.9;
    place.x += surface.z * (sin(time * 1.3 + phase) * 0.05 + sin(time * 2.7 + phase * 2.3 + point.y * 3.0) * 0.02);
    place.z += surface.z * cos(time * 1.1 + phase * 1.4) * 0.035;
#endif
    return place;
}

void show(vec3 place)
{
    gl_Position = worldToClip * vec4(place, 1.0);
#ifdef MIRRORED
    gl_ClipDistance[0] = place.y - fog.w;   // the mirror shows only what stands above the water
#endif
}

vec3 normalInWorld()
{
    vec3 local = skinned(vec4(normal, 0.0)).xyz;
    return normalize(vec3(dot(row0.xyz, local), dot(row1.xyz, local), dot(row2.xyz, local)));
}

vec3 toLinear(vec3 c)
{
    return c * (c * (c * 0.305306 + 0.682171) + 0.012523);
}
