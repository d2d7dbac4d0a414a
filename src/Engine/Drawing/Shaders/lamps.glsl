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

    // Beside several lamps, leaves would shine in neon colours.
    float most = max(sum.r, max(sum.g, sum.b));
    return sum * inversesqrt(1.0 + 0.6 * most * most);
}

// The streaks that they draw on wet ground, long towards the eye.
vec3 lampsMirrored(vec3 place, vec3 toEye)
{
    vec3 sum = vec3(0.0);
    int count = int(lampLight[0].w);
    vec2 sight = normalize(toEye.xz);
    for (int i = 0; i < count; i++)
    {
        vec3 way = lampPlace[i].xyz - place;
        vec3 halfway = normalize(toEye + normalize(way));
        float along = dot(halfway.xz, sight), across = dot(halfway.xz, vec2(-sight.y, sight.x));
        float streak = exp(-along * along * 14.0 - across * across * 900.0);
        sum += lampLight[i].rgb * streak * 0.16 / (1.0 + dot(way, way) * 0.03);
    }
    return sum;
}
