#include "frame.glsl"
#include "depths.glsl"

in vec2 spot;
out vec4 result;

uniform sampler2D source;                   // light of the picture
uniform sampler2D second;                   // bloom
uniform sampler2D third;                    // the same picture blurred
uniform sampler2D lightMask;                // what is outlined
uniform vec3 farBlur;                       // focus, range, strength
uniform sampler2D adaptation;
uniform float exposure;
uniform float bloom;
uniform float contrast;
uniform float saturation;
uniform float vignette;
uniform vec3 darks;
uniform vec3 lights;
uniform float outlineWidth;
uniform vec3 outlineColor;

#ifndef SOFTWARE
vec3 toScreen(vec3 light)
{
    return pow(light, vec3(1.0 / 2.2));
}
#endif

// Bright light fades to white softly; a part of it keeps its hue, so that a red roof in the sun stays red.
vec3 compress(vec3 light)
{
    vec3 eachChannel = 1.0 - exp(-light * 1.25);
    float most = max(max(light.r, light.g), max(light.b, 1e-4));
    vec3 hueKept = light * (max(max(eachChannel.r, eachChannel.g), eachChannel.b) / most);
    return toScreen(max(mix(eachChannel, hueKept, 0.45), 0.0));
}

float isOutlined(float x, float y)
{
    return texture(lightMask, spot + vec2(x, y) * pixel.xy).r;
}

vec3 withOutline(vec3 color)
{
    // Single pixels are missing where steep faces meet.
    float across = min(isOutlined(-1.0, 0.0), isOutlined(1.0, 0.0));
    float upwards = min(isOutlined(0.0, -1.0), isOutlined(0.0, 1.0));
    float inside = max(isOutlined(0.0, 0.0), max(across, upwards));
    float around = 0.0;
    for (int i = 0; i < 12; i++)
    {
        float angle = float(i) * 0.5236;
        around = max(around, texture(lightMask, spot + vec2(cos(angle), sin(angle)) * pixel.xy * outlineWidth).r);
    }
    vec2 shape = texture(lightMask, spot).rg;
    float hidden = max(shape.r - shape.g, 0.0);
    color = mix(color, outlineColor, hidden * 0.3);
    return mix(color, outlineColor, clamp(around - inside, 0.0, 1.0)) + inside * 0.05;
}

void main()
{
    vec4 light = texelFetch(source, ivec2(gl_FragCoord.xy), 0);
    vec3 color = light.rgb;
#ifdef CUTOUT
    color /= max(light.a, 0.001);           // pixels at the rim are covered in part only
#endif
#ifdef BLUR
    float metres = metresOf(textureLod(depths, spot, 0.0).r);
    vec4 blurred = texture(third, spot);    // of distant things alone; alpha tells how many there are
    float blur = smoothstep(farBlur.x, farBlur.x + farBlur.y, metres) * farBlur.z * min(blurred.a * 4.0, 1.0);
    color = mix(color, blurred.rgb / max(blurred.a, 0.001), blur);
#endif
#ifdef BLOOM
    color += texture(second, spot).rgb * bloom;
#endif
#ifdef ADAPTED
    color *= texelFetch(adaptation, ivec2(0), 0).r;
#endif
    color = compress(color * exposure);
    color = mix(color, color * color * (3.0 - 2.0 * color), contrast);
#ifdef GRADED
    float brightness = dot(color, vec3(0.299, 0.587, 0.114));
    color = mix(vec3(brightness), color, saturation);
    color += darks * (1.0 - brightness) * (1.0 - brightness) + lights * brightness * brightness;
#endif
#ifdef OUTLINE
    color = withOutline(color);
#endif
#ifdef GRADED
    vec2 fromMiddle = spot - 0.5;
    color *= 1.0 - vignette * dot(fromMiddle, fromMiddle) * 1.6;
#endif
    result = vec4(clamp(color, 0.0, 1.0), 1.0);
#ifdef CUTOUT
    result.a = light.a;
#endif
}
