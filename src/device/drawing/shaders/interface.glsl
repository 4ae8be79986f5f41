// Panels, texts and images.

uniform sampler2D _MainTex;
uniform vec4 _MainTex_TexelSize;
uniform vec4 _VertexEffectParams;
uniform float _RectWidth;
uniform float _MoveSpeed;
uniform float _SpaceWidth;
uniform vec4 _UnitToRight; // one unit of the text in world space

#ifdef VERTEX
void main() {
    place();
#ifdef TEXT_CYCLE
    vWorld -= _UnitToRight.xyz * mod(uTime.y * _MoveSpeed, max(_RectWidth + _SpaceWidth, 1));
#endif
    project();
#if defined(EFFECT_SCALE) && PASS == 1
    // A second copy expands around a point of the screen, given in pixels, and fades.
    vec2 center = _VertexEffectParams.xy * uSize.zw * 2 - 1;
    gl_Position.xy = center + (gl_Position.xy - center) * (1 + _VertexEffectParams.z * 0.01);
    vColor.a *= _VertexEffectParams.w;
#endif
}
#endif

#ifdef FRAGMENT
uniform vec4 _Color;
uniform sampler2D _MaskTex;
uniform vec4 _MaskUv; // sprite to mask coordinates in the same texture: scale, offset
uniform vec4 _VertexEffectColor;
uniform vec4 _UIFrameParam; // columns, rows, frames, frames per second
uniform vec4 _ColorFrom;
uniform vec4 _ColorTo;
uniform float _TotalTime;
uniform float _MinX;
uniform float _MinY;
uniform float _MaxX;
uniform float _MaxY;
uniform vec4 _CenterPos;
uniform float _Distance;
uniform float _Cycle;

void main() {
    vec2 uv = vUv;
#ifdef FRAMES
    vec2 sheet = max(_UIFrameParam.xy, vec2(1));
    float frame = floor(mod(uTime.y * _UIFrameParam.w, max(_UIFrameParam.z, 1)));
    uv = vec2(mod(frame, sheet.x) + uv.x, sheet.y - 1 - floor(frame / sheet.x) + uv.y) / sheet;
#endif
#ifdef USE_HORIZONTAL_SPLIT
    // The left half has the colours, the right half their alpha.
    vec4 color = vec4(texture(_MainTex, vec2(uv.x * 0.5, uv.y)).rgb, texture(_MainTex, vec2(uv.x * 0.5 + 0.5, uv.y)).r);
#elif defined(USE_VERTICAL_SPLIT)
    vec4 color = vec4(texture(_MainTex, vec2(uv.x, uv.y * 0.5 + 0.5)).rgb, texture(_MainTex, vec2(uv.x, uv.y * 0.5)).r);
#else
    vec4 color = texture(_MainTex, uv);
#endif
#ifdef USE_ALPHA_MASK
    color.a *= texture(_MaskTex, uv).r;
#endif
#ifdef USE_SPRITE_MASK
    color.a *= texture(_MainTex, uv * _MaskUv.xy + _MaskUv.zw).a;
#endif

#ifdef COLOR_CHANGE
    float turn = 0.5 - 0.5 * cos(uTime.y * 3.14159 / max(_TotalTime, 0.01));
    color *= vec4(vColor.rgb * _Color.rgb * mix(_ColorFrom.rgb, _ColorTo.rgb, turn), vColor.a);
#else
    color *= vColor * _Color;
#endif

#ifdef EFFECT_LIGHT
    float sweep = abs(gl_FragCoord.x - _VertexEffectParams.x - _VertexEffectParams.y) / 24;
    color.rgb += _VertexEffectColor.rgb * max(1 - sweep, 0);
#endif
#ifdef VEIL
    // Canvases are 1280 units wide, or 720 high on wider screens. The overlay covers the whole canvas.
    float unit = uSize.x * 720 > uSize.y * 1280 ? uSize.y / 720 : uSize.x / 1280;
    vec2 at = (gl_FragCoord.xy - uSize.xy * 0.5) / unit;
#ifdef USE_ALPHA_RECT
    if (at.x > _MinX && at.x < _MaxX && at.y > _MinY && at.y < _MaxY) discard;
#endif
#ifdef USE_ALPHA_ROUNDNESS
    color.a *= smoothstep(_Distance - 1, _Distance + 1, distance(at, _CenterPos.xy));
#endif
#endif
#ifdef USE_TINT_COLOR
    color.rgb = _Color.rgb * brightness(color.rgb);
#endif
#ifdef USE_GRAY_COLOR
    color.rgb = vec3(brightness(color.rgb));
#endif
    oColor = color;
}
#endif
