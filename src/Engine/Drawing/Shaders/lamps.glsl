// What the nearest lamps add at a place, before the colour of the surface.
vec3 lampsAt(vec3 place, vec3 normal)
{
    vec3 sum = vec3(0.0);
    int count = int(lampLight[0].w);
    for (int i = 0; i < count; i++)
    {
        vec3 way = lampPlace[i].xyz - place;
        float square = dot(way, way);
        float fade = max(1.0 - square / (lampPlace[i].w * lampPlace[i].w), 0.0);
        float facing = clamp((dot(normal, way) * inversesqrt(square) + 0.35) / 1.35, 0.0, 1.0);
        sum += lampLight[i].rgb * fade * fade * facing / (0.35 + square * 0.22);
    }
    return sum;
}
