vec3 lampAt(int i, vec3 place, vec3 normal)
{
    vec3 way = lampPlace[i].xyz - place;
    float square = dot(way, way) + 0.0001, away = sqrt(square);
    float fade = max(1.0 - square * lampPlace[i].w, 0.0);
    float facing = max(dot(normal, way) + 0.35 * away, 0.0) / 1.35;
    return lampLight[i].rgb * (fade * fade * facing / (away * (0.35 + square * 0.22)));
}

// Beside several lamps, leaves would shine in neon colours.
vec3 dimmed(vec3 sum)
{
    float most = max(sum.r, max(sum.g, sum.b));
    return sum * inversesqrt(1.0 + 0.6 * most * most);
}

// What the nearest lamps add at a place, before the colour of the surface.
vec3 lampsAt(vec3 place, vec3 normal)
{
    vec3 sum = vec3(0.0);
#ifdef SOFTWARE
    const int count = 16;                   // written out, which costs less than four lamps that each point has to look up by their numbers
#else
    int count = int(lampLight[0].w);
#endif
    for (int i = 0; i < count; i++) sum += lampAt(i, place, normal);
    return dimmed(sum);
}

// What windows and lanterns add by themselves. Glass takes the colour of the lamp behind it, embers and flames keep their own.
vec3 glowOf(vec3 color, float strength)
{
    float ember = smoothstep(0.3, 0.6, color.r - color.g);
    return emission.rgb * strength * mix(vec3(1.0), color / max(color.r, 0.001), ember);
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
