#ifdef FADING
#include "fading.glsl"
in float opacity;
#endif

#ifdef JOINED
in vec3 lit;

out vec4 result;
#else
in vec3 inSun;
in vec4 inShade;

layout(location = 0) out vec4 shade;
layout(location = 1) out vec4 sun;
#endif

void main()
{
#ifdef FADING
    fade(opacity);
#endif
#if defined(JOINED)
    result = vec4(lit, 1.0);
#elif defined(MASKED)
    shade = inShade;
    sun = vec4(inSun, 0.0);
#else
    shade = inShade;
    sun = vec4(inSun, 1.0);                 // shadows do not fall on it
#endif
}
