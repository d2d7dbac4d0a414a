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
HANDED vec4 handedLens;
HANDED vec4 handedLensMore;
HANDED vec4 handedPixel;
HANDED mat4 handedEyeToWorld;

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
    handedLens = lens;
    handedLensMore = lensMore;
    handedPixel = pixel;
    handedEyeToWorld = eyeToWorld;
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
#define lens handedLens
#define lensMore handedLensMore
#define pixel handedPixel
#define eyeToWorld handedEyeToWorld
#endif
#elif defined(HANDSON)
void handOn() { }
#endif
