// Places and directions of surfaces in the eye's own space, worked out from the depth picture. Follows frame.glsl.
uniform sampler2D depths;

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
