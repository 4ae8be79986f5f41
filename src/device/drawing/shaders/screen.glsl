// Full-screen passes over the rendered image.

uniform sampler2D _MainTex;
uniform vec4 _MainTex_TexelSize;

#ifdef VERTEX
void main() {
    place();
    project();
}
#endif

#ifdef FRAGMENT
uniform vec4 _Taps01;
uniform vec4 _Taps23;
uniform float _PixelOffset;
uniform float _Length;
uniform vec4 _TexelSize;
uniform float _Threshold;
uniform float _PixelFactor;

#ifdef COPY
void main() {
    oColor = texture(_MainTex, vUv);
}
#endif

#ifdef COPY_DEPTH
void main() {
    oColor = vec4(0);
    gl_FragDepth = texture(_MainTex, vUv).r;
}
#endif

#ifdef DOWNSAMPLE
void main() {
    vec2 step = _MainTex_TexelSize.xy;
    oColor = (texture(_MainTex, vUv + step) + texture(_MainTex, vUv - step)
        + texture(_MainTex, vUv + vec2(step.x, -step.y)) + texture(_MainTex, vUv + vec2(-step.x, step.y))) * 0.25;
}
#endif

#ifdef TAPS
void main() {
    vec2 step = _MainTex_TexelSize.xy;
    oColor = (texture(_MainTex, vUv + _Taps01.xy * step) + texture(_MainTex, vUv + _Taps01.zw * step)
        + texture(_MainTex, vUv + _Taps23.xy * step) + texture(_MainTex, vUv + _Taps23.zw * step)) * 0.25;
}
#endif

#ifdef BLUR
// Pass 0 blurs horizontally, pass 1 vertically.
void main() {
    vec2 step = (PASS == 0 ? vec2(_TexelSize.x, 0) : vec2(0, _TexelSize.y)) * max(_PixelOffset, 0.01);
#ifdef WIDE
    vec4 sum = texture(_MainTex, vUv) * 0.227 + (texture(_MainTex, vUv + step) + texture(_MainTex, vUv - step)) * 0.194
        + (texture(_MainTex, vUv + step * 2) + texture(_MainTex, vUv - step * 2)) * 0.122
        + (texture(_MainTex, vUv + step * 3) + texture(_MainTex, vUv - step * 3)) * 0.0705;
#else
    // With linear filtering, one sample between two pixels reads both.
    vec4 sum = texture(_MainTex, vUv) * 0.294
        + (texture(_MainTex, vUv + step * 1.333) + texture(_MainTex, vUv - step * 1.333)) * 0.353;
#endif
    oColor = PASS == 1 ? sum * _Length : sum;
}
#endif

#ifdef BLOOM
void main() {
    vec4 color = texture(_MainTex, vUv);
    oColor = color * max(brightness(color.rgb) - _Threshold, 0) * max(_Length, 0);
}
#endif

#ifdef BOX
void main() {
    vec2 step = _MainTex_TexelSize.xy * _PixelFactor;
    vec3 middle = texture(_MainTex, vUv).rgb;
    vec3 up = texture(_MainTex, vUv + vec2(0, step.y)).rgb, down = texture(_MainTex, vUv - vec2(0, step.y)).rgb;
    vec3 right = texture(_MainTex, vUv + vec2(step.x, 0)).rgb, left = texture(_MainTex, vUv - vec2(step.x, 0)).rgb;
    vec3 around = (up + down + left + right) * 0.25;
#ifdef USE_FILTER_SHARPEN
    middle += (middle - around) * 1.5;
#elif defined(USE_FILTER_SMOOTH)
    middle = mix(middle, around, 0.8);
#elif defined(USE_FILTER_EDGE)
    middle = abs(middle - around) * 6;
#elif defined(USE_FILTER_RAISED)
    middle = vec3(0.5) + (up + left - down - right) * 0.8;
#endif
    oColor = vec4(middle, 1);
}
#endif

#ifdef WOUND
uniform sampler2D _MaskTex;
uniform float _Intensity;
void main() {
    vec4 mask = texture(_MaskTex, vUv);
    oColor = vec4(mix(texture(_MainTex, vUv).rgb, mask.rgb, mask.a * _Intensity), 1);
}
#endif

#ifdef SWIM
uniform sampler2D _PerturbationMap;
uniform float _MoveSpeed;
uniform float _MoveForce;
void main() {
    vec2 push = texture(_PerturbationMap, vUv + uTime.y * _MoveSpeed * 0.25).rg - 0.5;
    oColor = texture(_MainTex, vUv + push * _MoveForce * 0.5);
}
#endif

#ifdef VIGNETTE
uniform vec4 _VignetteParam; // centre, bright range, darkness
void main() {
    float away = smoothstep(_VignetteParam.z, _VignetteParam.z + 0.6, distance(vUv, _VignetteParam.xy));
    oColor = vec4(texture(_MainTex, vUv).rgb * (1 - clamp(away * _VignetteParam.w * 2, 0, 1)), 1);
}
#endif

#ifdef RIPPLE_STEP
// A height field around 0.5. Pass 0 adds a drop, pass 1 propagates the waves.
uniform sampler2D _RippleFrom;
uniform sampler2D _RippleTo;
uniform float _RippleTexelSize;
uniform float _RippleAttenuate;
uniform float _RipplePower;
uniform float _RippleA;
uniform float _RippleB;
void main() {
#if PASS == 0
    vec4 drop = texture(_MainTex, vUv);
    float height = (_RippleA * drop.r + _RippleB) * _RipplePower * 0.25 * drop.a;
    oColor = vec4(vec3(0.5 + height * 0.5), 1);
#else
    float step = _RippleTexelSize;
    float around = texture(_RippleFrom, vUv + vec2(step, 0)).r + texture(_RippleFrom, vUv - vec2(step, 0)).r
        + texture(_RippleFrom, vUv + vec2(0, step)).r + texture(_RippleFrom, vUv - vec2(0, step)).r - 2;
    float height = (around * 0.5 - (texture(_RippleTo, vUv).r - 0.5)) * _RippleAttenuate;
    oColor = vec4(vec3(0.5 + height), 1);
#endif
}
#endif

#ifdef COMPOSE
uniform sampler2D _CombineTex;
uniform sampler2D _DofSampler;
uniform sampler2D _DofDepthSampler;
uniform float _DofInstensity;
uniform float _DofFocusDistance;
uniform float _DofRange;
uniform vec4 _DofPlanes;
uniform sampler2D _RippleWaveTexture;
uniform float _RippleTexelSize;
uniform vec4 _RippleWaveSize;
uniform vec4 _SourceImageTexelSize;
uniform vec4 _Center;
uniform vec4 _Strength;
uniform mat4 _PrevViewProj;
uniform mat4 _CurViewProjInv;
uniform float _BlurStrength;
uniform sampler2D _DepthTex;
uniform vec4 _FadeColor;
uniform float _Saturation;
uniform float _Contrast;
uniform float _Brightness;
uniform float _GrayTime;
uniform sampler2D _LutSampler;
uniform float _LutPercent;
uniform float _WiggleSize;
uniform float _WiggleRange;
uniform vec4 _WiggleCenter;
uniform float _WiggleTimer;
uniform sampler2D _DistortionMask;
uniform sampler2D _DistortionNoise;
uniform vec4 _DistortionLength;
uniform vec4 _DistortionUVFactor;
uniform float _FrostIntensity;
uniform float _VerticalScale;
uniform float _HorizontalScale;

// A colour table with 16 squares of 16 x 16 colours: blue selects the square.
vec3 lookUp(vec3 color) {
    color = clamp(color, 0, 1) * 15;
    float low = floor(color.b);
    vec2 at = vec2((color.r + 0.5) / 256, (color.g + 0.5) / 16);
    vec3 a = texture(_LutSampler, at + vec2(low / 16, 0)).rgb;
    vec3 b = texture(_LutSampler, at + vec2(min(low + 1, 15.0) / 16, 0)).rgb;
    return mix(a, b, color.b - low);
}

void main() {
    vec2 uv = vUv;
#if defined(USE_PIXELATE) || defined(USE_LED)
    vec2 cells = max(vec2(_HorizontalScale, _VerticalScale), vec2(1));
    vec2 cell = uv * cells;
    uv = (floor(cell) + 0.5) / cells;
#endif
#ifdef USE_RIPPLE
    float step = _RippleTexelSize;
    vec2 slope = vec2(
        texture(_RippleWaveTexture, uv + vec2(step, 0)).r - texture(_RippleWaveTexture, uv - vec2(step, 0)).r,
        texture(_RippleWaveTexture, uv + vec2(0, step)).r - texture(_RippleWaveTexture, uv - vec2(0, step)).r);
    // A visible wave is spread over many texels, so its slope is small and has to be scaled up.
    uv += clamp(slope * 3, -1, 1) * _RippleWaveSize.xy * _SourceImageTexelSize.xy;
#endif
#ifdef USE_WIGGLE
    float near = 1 - smoothstep(_WiggleRange * 0.5, max(_WiggleRange, 0.001), distance(uv, _WiggleCenter.xy));
    if (_WiggleRange <= 0) near = 1;
    uv += vec2(sin(uv.y * 30 + _WiggleTimer), cos(uv.x * 30 + _WiggleTimer)) * _WiggleSize * uSize.zw * near * 0.5;
#endif
#ifdef USE_DISTORTION
    vec2 noise = texture(_DistortionNoise, uv + _DistortionUVFactor.xy).rg - 0.5;
    uv += noise * _DistortionLength.xy * 0.08 * texture(_DistortionMask, uv).r;
#endif
    vec3 color = texture(_MainTex, uv).rgb;

#ifdef USE_RADIA_BLUR
    vec2 inwards = (_Center.xy - uv) * _Strength.xy * 0.018;
    for (int i = 1; i < 6; i++) color += texture(_MainTex, uv + inwards * float(i)).rgb;
    color /= 6;
#endif
#ifdef USE_MOTION_BLUR
    // The position of this pixel in the last frame.
    vec4 world = _CurViewProjInv * vec4(vec3(uv, texture(_DepthTex, uv).r) * 2 - 1, 1);
    vec4 before = _PrevViewProj * (world / world.w);
    vec2 way = clamp((before.xy / before.w * 0.5 + 0.5 - uv) * _BlurStrength * 0.25, vec2(-0.02), vec2(0.02));
    for (int i = 1; i < 5; i++) color += texture(_MainTex, uv + way * float(i)).rgb;
    color /= 5;
#endif
#ifdef USE_DOF_FOCUS
    float depth = unpackDepth(texture(_DofDepthSampler, uv).rgb);
    float away = distanceOf(depth, _DofPlanes.xy);
    float soft = clamp((abs(away - _DofFocusDistance) - _DofRange) / max(_DofFocusDistance, 0.1), 0, 1) * _DofInstensity;
    color = mix(color, texture(_DofSampler, uv).rgb, clamp(soft, 0, 1));
#endif
#ifdef USE_COMBINE_TEX
    color += texture(_CombineTex, uv).rgb;
#endif
#ifdef USE_FROST
    float ice = smoothstep(0.35, 0.75, distance(uv, vec2(0.5))) * clamp(_FrostIntensity, 0, 1);
    color = mix(color, vec3(0.8, 0.92, 1), ice * 0.7);
#endif
#ifdef USE_LUT_COLORCORRECTION
    color = lookUp(color);
#endif
#ifdef USE_LUT_COLORCORRECTION_LERP
    color = mix(color, lookUp(color), clamp(_LutPercent, 0, 1));
#endif
#ifdef USE_CONTRAST_SATURATION_BRIGHT
    color *= _Brightness;
    color = mix(vec3(brightness(color)), color, _Saturation);
    color = mix(vec3(0.5), color, _Contrast);
#endif
#ifdef USE_GRAYSCALE
    color = mix(color, vec3(brightness(color)), clamp(_GrayTime, 0, 1));
#endif
#ifdef USE_LED
    color *= smoothstep(0.5, 0.35, distance(fract(cell), vec2(0.5)));
#endif
#ifdef USE_FADE
    color = mix(color, _FadeColor.rgb, clamp(_FadeColor.a, 0, 1));
#endif
    oColor = vec4(color, 1);
}
#endif
#endif
