// Haze for light that is worked out for points: nearly the curve of the finer one, without its power.
vec3 withHaze(vec3 light, float thickness, float share)
{
    thickness = max(thickness, 0.0);
    return mix(light, horizon.rgb, share - share * exp(-thickness * (0.6 + 0.4 * thickness)));
}

// Grows evenly with the distance from the eye.
float hazeBefore(vec3 place)
{
    return (dot(place - eyeAndTime.xyz, eyeToWorld[2].xyz) - fog.x) * fog.y;
}
