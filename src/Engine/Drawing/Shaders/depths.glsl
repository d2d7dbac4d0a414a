// Places and directions of surfaces in the eye's own space, worked out from the depth picture. Follows frame.glsl.
uniform sampler2D depths;

float metresOf(float storedDepth)
{
    float depth = storedDepth * 2.0 - 1.0;
#ifdef ANYLENS
    return (lens.w - depth * lensMore.w) / (depth * lensMore.z - lens.z);
#else
    return lens.w / (depth - lens.z);
#endif
}

// In the eye's own space.
vec3 placeOf(vec2 spot, float storedDepth)
{
    float metres = metresOf(storedDepth);
#ifdef ANYLENS
    return vec3(((spot * 2.0 - 1.0) * (metres * lensMore.z + lensMore.w) - lensMore.xy * metres) / lens.xy, metres);
#else
    return vec3((spot * 2.0 - 1.0) / lens.xy * metres, metres);
#endif
}

vec3 placeAt(vec2 at)
{
    return placeOf(at, textureLod(depths, at, 0.0).r);
}

// From the nearer neighbour on each axis, so that it holds up to the edges of things.
vec3 normalAt(vec2 spot, vec2 texel, vec3 place)
{
    vec3 right = placeAt(spot + vec2(texel.x, 0.0)), left = placeAt(spot - vec2(texel.x, 0.0));
    vec3 above = placeAt(spot + vec2(0.0, texel.y)), below = placeAt(spot - vec2(0.0, texel.y));
    vec3 across = abs(right.z - place.z) < abs(left.z - place.z) ? right - place : place - left;
    vec3 upwards = abs(above.z - place.z) < abs(below.z - place.z) ? above - place : place - below;
    vec3 normal = normalize(cross(upwards, across));
    return dot(normal, place) > 0.0 ? -normal : normal;
}
