// For machines without a GPU: the functions that take most of their time, in fewer steps. Part of the header of every shader there.

// Off by a millionth.
float sin(float angle)
{
    float x = 6.2831853 * (0.25 - abs(fract(angle * 0.15915494 + 0.25) - 0.5));
    float square = x * x;
    return x * (0.9999966 + square * (-0.16664824 + square * (0.00830629 - 0.00018363 * square)));
}

float cos(float angle)
{
    return sin(angle + 1.5707963);
}

// The power of 1 / 2.2 for light from 0 to 1, off by a tenth of what the screen can show.
vec3 toScreen(vec3 light)
{
    vec3 root = sqrt(sqrt(light));
    return root * (0.0334461 + root * (1.2410918 + root * (-0.4153217 + root * 0.1412072)));
}
