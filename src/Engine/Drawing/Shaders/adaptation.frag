// One pixel: how much lighter the eye makes the picture. It follows slowly, from the value of the last frame.
out vec4 result;

uniform sampler2D source;
uniform sampler2D adaptation;
uniform float share;
uniform float usual;                        // the brightness that needs no help

void main()
{
    float sum = 0.0;
    for (int y = 0; y < 12; y++)
        for (int x = 0; x < 12; x++)
        {
            vec3 light = textureLod(source, (vec2(x, y) + 0.5) / 12.0, 0.0).rgb;
            sum += log(0.02 + dot(light, vec3(0.299, 0.587, 0.114)));
        }
    float wanted = clamp(pow(usual / exp(sum / 144.0), 0.35), 0.75, 1.4);
    float last = texelFetch(adaptation, ivec2(0), 0).r;
    result = vec4(last > 0.0 ? mix(last, wanted, share) : wanted);
}
