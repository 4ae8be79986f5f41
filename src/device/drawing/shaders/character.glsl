// Characters, weapons, wings and mounts. Lit by a matcap: a texture of a lit sphere, read by the surface normal.
// So characters are well lit everywhere.

uniform sampler2D _MainTex;
uniform sampler2D _NoiseTex;
uniform float _DissolvePercent;
uniform float _DissolveExpand;

#ifdef VERTEX
#ifdef USE_DISSOLVE
out vec3 vShape;
#endif

void main() {
    place();
#ifdef USE_DISSOLVE
    vShape = aPosition;
    vWorld += normalize(vNormal) * _DissolveExpand * (1 - _DissolvePercent);
#endif
    project();
}
#endif

#ifdef FRAGMENT
#ifdef USE_DISSOLVE
in vec3 vShape;
#endif
uniform vec4 _Color;
uniform sampler2D _MatCapTex;
uniform float _MatCapIntensity;
uniform float _MatCapIntensityAdd;
uniform float _ModelAmbientIntensity;
uniform vec4 _RimLightColor;
uniform float _RimLightPower;
uniform float _RimLightIntensity;
uniform vec4 _MixColor;
uniform float _DissolveEdgeWidth;
uniform vec4 _DissolveEdgeColor;
uniform vec4 _DissolveEdgeColorExtend;
uniform float _DissolveEdgeColorIntensity;
uniform vec4 _exLocalPointLightPos;
uniform vec4 _exLocalPointLightColor;
uniform vec4 _exLocalPointLightParam;
uniform sampler2D _MaskTex;
uniform sampler2D _FlowTex;
uniform vec4 _FlowParam;
uniform vec4 _FlowColor;
uniform sampler2D _SwipeDirTex;
uniform vec4 _SwipeParam;
uniform vec4 _SwipeColor;
uniform float _SwipeDirControl;
uniform sampler2D _NormalMap;
uniform sampler2D _SpecGlossMap;
uniform float _VfxType;
uniform vec4 _UIMaskRect;

void main() {
    vec2 onScreen = gl_FragCoord.xy * uSize.zw * 2 - 1;
    if (_VfxType > 0 && (any(lessThan(onScreen, _UIMaskRect.xy)) || any(greaterThan(onScreen, _UIMaskRect.zw)))) discard;

    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
#ifdef USE_DISSOLVE
    // The dissolve noise is in object space, so that texture seams don't show. 1 is fully visible, 0 is gone.
    float left = _DissolvePercent * (1 + _DissolveEdgeWidth) - texture(_NoiseTex, vShape.xy * 1.3 + vShape.z * 0.7).r;
    if (left < 0) discard;
#endif

    vec3 normal = seenNormal();
#ifdef USE_NORMAL_MAP
    vec3 bump = texture(_NormalMap, vUv).xyz * 2 - 1;
    vec3 along = normalize(dFdx(vWorld) * dFdy(vUv).y - dFdy(vWorld) * dFdx(vUv).y);
    normal = normalize(along * bump.x + cross(normal, along) * bump.y + normal * max(bump.z, 0.2));
#endif
    vec3 toEye = uEye.w > 0.5 ? normalize(vec3(uView[0].z, uView[1].z, uView[2].z)) : normalize(uEye.xyz - vWorld);
    vec3 right = normalize(cross(toEye, vec3(0, 1, 0)));
    // Relative to the view direction, so that characters at the edge of the screen are lit like those in the centre.
    vec2 ball = vec2(dot(normal, right), dot(normal, cross(right, toEye))) * 0.485 + 0.5;
    float facing = clamp(dot(normal, toEye), 0, 1);

    vec3 light = texture(_MatCapTex, ball).rgb * 2 * _MatCapIntensity;
    light *= mix(vec3(1), uAmbient.rgb + 0.45, 0.5) * _ModelAmbientIntensity;
#ifdef MASKED
    vec4 mask = texture(_MaskTex, vUv);
#else
    vec4 mask = vec4(1);
#endif
#ifdef USE_MATERIAL_CAPTURE_ADD
    light += texture(_MatCapTex, ball).rgb * _MatCapIntensityAdd;
#endif
#ifdef USE_LOCAL_POINT_LIGHT
    // The colour of a hit flash is from 0 to 255.
    vec3 hit = _exLocalPointLightColor.rgb;
    if (max(hit.r, max(hit.g, hit.b)) > 4) hit /= 255;
    light += hit * pointLight(vWorld, _exLocalPointLightPos.xyz, _exLocalPointLightParam) * (0.4 + 0.6 * facing);
#endif
    color.rgb *= light;

#ifdef USE_SPECULAR_EMISSION_GROSS_MAP
    vec4 shine = texture(_SpecGlossMap, vUv);
    color.rgb += shine.r * pow(max(dot(normal, normalize(toEye + uSunDirection.xyz)), 0), 8 + shine.b * 60) * 0.8;
#endif
#ifdef USE_EMISSION
    color.rgb += texture(_MainTex, vUv).rgb * texture(_SpecGlossMap, vUv).g;
#endif
#if defined(USE_FLOWLIGHT) || defined(USE_REFLECT_FLOWLIGHT) || defined(MASKED)
#ifdef USE_REFLECT_FLOWLIGHT
    vec2 flow = ball + vec2(uTime.y * _FlowParam.x * 0.5, 0);
#else
    vec2 flow = vUv + vec2(uTime.y * _FlowParam.x * 0.3, uTime.y * _FlowParam.x * 0.2);
#endif
    vec3 stream = texture(_FlowTex, flow).rgb;
    color.rgb += stream * stream * _FlowColor.rgb * _FlowParam.y * mask.r;
#endif
#ifdef USE_SWIPELIGHT
    // A band of light that moves over the character repeatedly.
    float way = mix(texture(_SwipeDirTex, vUv).r, fract(vWorld.y * 0.5), clamp(_SwipeDirControl, 0, 1));
    float band = abs(fract(way - uTime.y * _SwipeParam.x * 0.4) - 0.5) / max(_SwipeParam.y * 0.5, 0.01);
    color.rgb += _SwipeColor.rgb * _SwipeParam.z * pow(max(1 - band, 0), 2) * mask.r;
#endif
#if defined(USE_RIMLIGHT) || defined(USE_MIX_COLOR)
    float rim = pow(1 - facing, max(_RimLightPower, 0.1)) * _RimLightIntensity;
#ifdef USE_MIX_COLOR
    color.rgb = mix(color.rgb, _MixColor.rgb * (0.45 + 0.55 * brightness(light)), 0.55);
#endif
    color.rgb += _RimLightColor.rgb * rim;
#endif
#ifdef USE_GRAY_COLOR
    color.rgb = vec3(brightness(color.rgb));
#endif
#ifdef USE_DISSOLVE
    float edge = 1 - clamp(left / max(_DissolveEdgeWidth, 0.001), 0, 1);
    vec3 glow = mix(_DissolveEdgeColorExtend.rgb, _DissolveEdgeColor.rgb, edge) * _DissolveEdgeColorIntensity;
    color.rgb = mix(color.rgb, glow, edge * step(_DissolvePercent, 0.999));
#endif
#ifndef USE_ALPHA
    color.a = 1;
#endif
    // Characters get slightly less fog than the ground, so that they stay visible.
    color.rgb = mix(color.rgb, uFogColor.rgb, fogAt(vWorld) * 0.85);
    oColor = color;
}
#endif
