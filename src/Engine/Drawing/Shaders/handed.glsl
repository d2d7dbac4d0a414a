// Without a GPU a fragment shader takes 25 steps to read a single number of the frame. Where triangles are few and large, the vertex shader
// therefore hands on what is needed; it says HANDSON first. Follows frame.glsl.
#ifdef SOFTWARE
#ifdef HANDSON
#define HANDED flat out
#else
#define HANDED flat in
#endif

HANDED vec4 handedEyeAndTime;
HANDED vec4 handedSunDirection;
HANDED vec4 handedSunLight;
HANDED vec4 handedSkyLight;
HANDED vec4 handedZenith;
HANDED vec4 handedMiddle;
HANDED vec4 handedHorizon;
HANDED vec4 handedGlow;
HANDED vec4 handedDisc;
HANDED vec4 handedDiscDirection;
HANDED vec4 handedFog;

#ifdef HANDSON
void handOn()
{
    handedEyeAndTime = eyeAndTime;
    handedSunDirection = sunDirection;
    handedSunLight = sunLight;
    handedSkyLight = skyLight;
    handedZenith = zenith;
    handedMiddle = middle;
    handedHorizon = horizon;
    handedGlow = glow;
    handedDisc = disc;
    handedDiscDirection = discDirection;
    handedFog = fog;
}
#else
#define eyeAndTime handedEyeAndTime
#define sunDirection handedSunDirection
#define sunLight handedSunLight
#define skyLight handedSkyLight
#define zenith handedZenith
#define middle handedMiddle
#define horizon handedHorizon
#define glow handedGlow
#define disc handedDisc
#define discDirection handedDiscDirection
#define fog handedFog
#endif
#elif defined(HANDSON)
void handOn() { }
#endif
