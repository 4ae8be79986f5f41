// Ground, buildings, sky and water.

uniform sampler2D _MainTex;
uniform vec4 _Color;

#ifdef VERTEX
void main() {
    place();
#ifdef SKY
    // At the far plane.
    project();
    gl_Position.z = gl_Position.w * 0.99999;
#else
    project();
#endif
}
#endif

#ifdef FRAGMENT
uniform sampler2D uLightmap;
uniform vec4 uLightmapPlace;
uniform sampler2D _MixLightmap;
uniform float _MixlightmapIntensity;
uniform sampler2D _MaskTex;
uniform float _Cutoff;
uniform vec4 _exScenePointLightPos;
uniform vec4 _exScenePointLightColor;
uniform vec4 _exScenePointLightParam;
uniform sampler2D _MyShadowMap;
uniform mat4 _MyWorld2ShadowProj;
uniform float _ShadowIntensity;
uniform sampler2D _ReflectionTex;
uniform sampler2D _RefractionTex;
uniform vec4 _WaveOffset;
uniform vec4 _WaveScale;

vec3 lightAt(vec3 normal) {
    float facing = dot(normal, uSunDirection.xyz) * 0.5 + 0.5;
    // Warm light reflected from the ground.
    vec3 bounce = mix(vec3(1.16, 1.08, 0.98), vec3(1), normal.y * 0.5 + 0.5);
    vec3 light = uAmbient.rgb * bounce + uSunColor.rgb * (facing * facing * (1.6 - 0.6 * facing) * 0.6);
#ifdef LIGHTMAP
    vec2 at = vUv2 * uLightmapPlace.xy + uLightmapPlace.zw;
    // Lightmaps store half the brightness, so that values above white fit.
    light = texture(uLightmap, at).rgb * 2;
#ifdef USE_MIX_LIGHTMAP
    light = mix(light, texture(_MixLightmap, at).rgb * 2, clamp(_MixlightmapIntensity, 0, 1));
#endif
#endif
#ifdef USE_SCENE_POINT_LIGHT
    light += _exScenePointLightColor.rgb * pointLight(vWorld, _exScenePointLightPos.xyz, _exScenePointLightParam);
#endif
#ifdef USE_SHADOW
    vec4 seen = _MyWorld2ShadowProj * vec4(vWorld, 1);
    vec3 spot = seen.xyz / seen.w * 0.5 + 0.5;
    float covered = step(unpackDepth(texture(_MyShadowMap, spot.xy).rgb), spot.z - 0.002);
    light *= 1 - covered * _ShadowIntensity;
#endif
    return light;
}

#ifdef WATER
void main() {
    vec2 ground = vWorld.xz;
    vec2 wave = vec2(
        sin(ground.x * _WaveScale.x * 6.2832 + _WaveOffset.x * 6.2832 + ground.y * 0.7) + sin(ground.y * 2.3 + uTime.y * 1.1),
        sin(ground.y * _WaveScale.y * 6.2832 + _WaveOffset.y * 6.2832 - ground.x * 0.6) + sin(ground.x * 1.9 - uTime.y * 0.9)) * 0.035;
    vec3 normal = normalize(vec3(wave.x, 1, wave.y));
    vec3 toEye = normalize(uEye.xyz - vWorld);
    float edge = pow(1 - clamp(dot(normal, toEye), 0, 1), 3);
    vec3 color = mix(vec3(0.16, 0.42, 0.48), vec3(0.55, 0.74, 0.82), edge) * _Color.rgb * (1 + (wave.x + wave.y) * 1.4);
    float alpha = mix(0.72, 0.95, edge) * _Color.a;
    vec2 screen = gl_FragCoord.xy * uSize.zw + wave * 0.3;
#ifdef USE_REFRACTION
    color = mix(texture(_RefractionTex, screen).rgb, color, 0.35 + 0.4 * edge);
    alpha = 1;
#endif
#ifdef USE_REFLECTION
    color = mix(color, texture(_ReflectionTex, vec2(screen.x, screen.y)).rgb, 0.25 + 0.55 * edge);
#endif
    color += uSunColor.rgb * pow(max(dot(reflect(-uSunDirection.xyz, normal), toEye), 0), 90) * 0.7;
    oColor = vec4(mix(color, uFogColor.rgb, fogAt(vWorld)), alpha);
}
#else
void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
#ifdef CUTOUT
    if (color.a < _Cutoff) discard;
    // Photos keep the alpha.
    color.a = 1;
#endif
    color *= _Color;
#ifdef USE_ALPHA_MASK
    color.a *= texture(_MaskTex, vUv).r;
#endif
#ifndef UNLIT
    color.rgb *= lightAt(seenNormal());
#endif
#ifdef USE_GRAY_COLOR
    color.rgb = vec3(brightness(color.rgb));
#endif
#ifdef USE_REFLECTION
    // Fresnel effect: polished floors reflect more at flat angles.
    float flatness = 1 - abs(normalize(uEye.xyz - vWorld).y);
    color.rgb = mix(color.rgb, texture(_ReflectionTex, gl_FragCoord.xy * uSize.zw).rgb, 0.2 + 0.4 * flatness * flatness);
#endif
#ifdef SKY
    // The fog is densest at the horizon and clears towards the zenith.
    float height = normalize(vWorld - uEye.xyz).y;
    color.rgb = mix(color.rgb, uFogColor.rgb, uFogColor.a * (1 - smoothstep(-0.02, 0.28, height)));
#else
    color.rgb = mix(color.rgb, uFogColor.rgb, fogAt(vWorld));
#endif
    oColor = color;
}
#endif
#endif
