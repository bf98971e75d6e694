uniform sampler2D mainPicture, secondPicture, bumpPicture, reflectionPicture;
uniform vec4 bumpPlace;  // tiling, offset
uniform vec4 tint, secondTint, numbers;
uniform vec4 haze;  // the colour at the horizon, and 1 / the distance at which things have it
uniform vec3 eye;
uniform float time;

in vec2 mainUv, secondUv;
in vec4 surfaceColor;
in vec3 worldPlace;
#ifdef LIT
in vec3 skyLight, sunLight;
#endif
#ifdef NIGHT
in float darkness, white;
#endif
#ifdef SHADOW
uniform sampler2DShadow shadowPicture;
in vec3 shadowPlace;
#endif
#ifdef REFLECTION
in vec4 reflectionPlace;
#endif
out vec4 pixel;
#ifdef HAZE
in float farness;
#endif

#ifdef SHADOW
float lightHere() {
#ifdef FINE  // edges so soft that no steps show
  vec2 texel = 1.0 / vec2(textureSize(shadowPicture, 0));
  vec3 near = vec3(0.8, 0.3, 0.0) * texel.xyx, far = vec3(1.3, 1.9, 0.0) * texel.xyx;
  float light = 0.0;
  for (int i = 0; i < 4; ++i) {  // two squares around it
    light += texture(shadowPicture, shadowPlace + near) + texture(shadowPicture, shadowPlace + far);
    near.xy = vec2(-near.y, near.x);
    far.xy = vec2(-far.y, far.x);
  }
  return 0.125 * light;
#else
  return texture(shadowPicture, shadowPlace);
#endif
}
#endif

#ifdef BUMP
vec2 bumpUv() { return mainUv * bumpPlace.xy + vec2(bumpPlace.z, -bumpPlace.w); }
#endif

#if defined(STARS) || defined(MOONLIT)
uniform vec3 moon;  // where it is
#endif

#ifdef SKY
#ifdef STARS
// One in some of the cells of a cube around the viewer, few of them large, and the moon.
vec3 stars(vec3 way) {
  vec2 side = abs(way.x) > abs(way.z) ? way.zy / abs(way.x) : way.xy / abs(way.z);
  vec2 at = mat2(0.81, 0.59, -0.59, 0.81) * side * 42.0, cell = floor(at);
  vec3 chance = fract(sin(dot(cell, vec2(12.9898, 78.233))) * vec3(43758.5453, 9631.713, 2741.357));
  float size = 0.035 + 0.11 * chance.x * chance.x * chance.x;
  float near = 1.0 - smoothstep(0.4 * size, size, distance(fract(at), 0.2 + 0.6 * chance.yz));
  float away = distance(way, moon);
  near *= step(0.7, fract(chance.x * 7.0)) * (0.5 + 0.5 * chance.x) * smoothstep(0.0, 0.03, way.y);
  return vec3(0.95, 0.95, 0.85) * near +
         vec3(0.24, 0.24, 0.2) * (1.0 - smoothstep(0.016, 0.06, away)) +
         vec3(1.0, 0.96, 0.8) * (1.0 - smoothstep(0.0155, 0.017, away));
}
#endif

// numbers.y is _CExposure, the daylight.
vec4 look() {
  vec3 way = normalize(worldPlace - eye);
  float day = smoothstep(0.0, 0.6, numbers.y), high = clamp(way.y, 0.0, 1.0);
  vec3 top = mix(vec3(0.06, 0.08, 0.24), vec3(0.30, 0.62, 0.96), day) * surfaceColor.rgb;
  vec3 edge = haze.rgb, color = mix(edge, top, 1.0 - pow(1.0 - high, 4.5));
#ifdef STARS
  color += stars(way) * (1.0 - day);
#endif
  // Clouds lie on a flat ceiling, and thin out where that meets the horizon.
  vec2 ceiling = way.xz / (high + 0.18) * 0.22 + time * 0.001;
  float cloud = smoothstep(0.50, 0.72, texture(mainPicture, ceiling).r) * smoothstep(0.02, 0.22, high);
  return vec4(mix(color, mix(edge, vec3(1.0), 0.35 + 0.6 * day), cloud * 0.85), 1.0);
}

#elif defined(BACKDROP)
vec4 look() {
  float high = 1.0 - mainUv.y, middle = 1.0 - smoothstep(0.0, 0.7, distance(mainUv, vec2(0.5)));
  vec3 color = mix(secondTint.rgb, surfaceColor.rgb, high);
  return vec4(mix(color, vec3(0.84, 0.94, 1.0), 0.45) + middle * 0.08, 1.0);  // soft, as the air is
}

#elif defined(PIXEL)
vec4 look() { return texture(mainPicture, (floor(mainUv * numbers.xy) + 0.5) / numbers.xy); }

#elif defined(WATER)
#ifdef MOONLIT
uniform float night;

// The moon glitters on what lies towards it, on each wave apart, and most of all far out.
vec3 moonlight(vec3 way, float wave) {
  float aside = abs(way.x * moon.z - way.z * moon.x), wide = 0.03 - 0.2 * way.y;
  return vec3(0.75, 0.78, 0.72) * (1.0 - smoothstep(0.2 * wide, wide, aside)) * smoothstep(-0.6, 1.6, wave) *
         step(way.z, 0.0) * (1.0 - 0.8 * smoothstep(0.06, 0.2, -way.y));
}
#endif

vec4 look() {
  vec2 at = worldPlace.xz * 0.05;
  float wave = sin(at.x * 1.7 + time * 1.1) + sin(at.y * 2.3 - time * 0.9 + at.x * 0.6) +
               0.5 * sin((at.x + at.y) * 3.1 + time * 1.7);
#ifdef BUMP
  wave += texture(bumpPicture, bumpUv()).r * 3.0 - 1.5;
#endif
  vec4 color = texture(mainPicture, mainUv + wave * 0.004) * surfaceColor;
#ifdef SECOND
  color.rgb += texture(secondPicture, secondUv).rgb * 0.25;
#endif
  vec3 way = normalize(worldPlace - eye);
  float steep = abs(way.y);
  vec3 above = haze.rgb;
#ifdef REFLECTION
  vec2 place = reflectionPlace.xy / reflectionPlace.w;
  // The mirrored camera is turned, not mirrored itself: left and right are exchanged.
  above = texture(reflectionPicture, 1.0 - place + wave * 0.004).rgb;
#endif
  color.rgb = mix(color.rgb, above, 0.55 * pow(1.0 - steep, 2.0));
  color.rgb += smoothstep(1.5, 2.3, wave) * 0.15 * above;
#ifdef MOONLIT
  color.rgb += moonlight(way, wave) * night;
#endif
  return color;
}

#elif defined(HOLOGRAM)
vec4 look() {  // numbers: glitch, glow
  float band = step(0.8, sin(worldPlace.y * 0.9 + floor(time * 12.0) * 4.1));
  vec4 color = texture(mainPicture, mainUv + vec2(numbers.x * band, 0.0)) * surfaceColor;
#ifdef BUMP
  color.rgb *= 0.5 + texture(bumpPicture, bumpUv()).rgb;
#endif
  color.rgb *= numbers.y * (0.5 + 0.06 * sin(worldPlace.y * 0.3 - time * 2.0));
  return color;
}

#elif defined(SHADE)
vec4 look() {
#ifdef SHADOW
  return vec4(surfaceColor.rgb, surfaceColor.a * (1.0 - lightHere()));
#else
  return vec4(0.0);
#endif
}

#elif defined(HIGHLIGHT)  // grey shines, other colours cover the own ones
vec4 look() {
  vec3 color = texture(mainPicture, mainUv).rgb * (skyLight + sunLight);
  return vec4(color * mix(vec3(1.0), surfaceColor.rgb * 2.0, 0.6) + surfaceColor.rgb * 0.35, 1.0);
}

#else
vec4 look() {
  vec4 color = surfaceColor;
#ifdef PICTURE
  color *= texture(mainPicture, mainUv);
#endif
#if defined(SECOND) && !defined(NIGHT)
  vec4 decal = texture(secondPicture, secondUv);
  color.rgb = mix(color.rgb, decal.rgb, decal.a);
#endif
#ifdef CUT_OUT
  if (color.a < 0.5) discard;
#endif
#ifdef LIT
  vec3 light = skyLight;
#ifdef SHADOW
  light += sunLight * lightHere();
#else
  light += sunLight;
#endif
#if defined(SECOND) && defined(NIGHT)  // lamps hang low, and make nothing brighter than the day
  vec3 lamps = texture(secondPicture, secondUv).rgb * (darkness * clamp(1.25 - worldPlace.y * 0.011, 0.0, 1.0));
  float brightest = max(max(lamps.r, lamps.g), max(lamps.b, 0.001));
  vec3 cream = (vec3(0.62, 0.65, 0.62) + 0.46 * lamps / brightest) * (0.8 + 0.18 * darkness);
  light = mix(light + lamps * max(vec3(1.08) - light, 0.0), cream, white * min(2.0 * brightest, 1.0));
#endif
  color.rgb *= light;
#endif
  return color;
}
#endif

#ifdef FADED
uniform float faded;  // 1: gone
#endif

void main() {
#ifdef DEPTH  // for shadows
#ifdef CUT_OUT
  if (texture(mainPicture, mainUv).a * surfaceColor.a < 0.5) discard;
#endif
  return;
#endif
  pixel = look();
#ifdef SOLID
  pixel.a = 1.0;
#endif
#ifdef FADED
  if (faded >= 1.0) discard;
  pixel.a *= 1.0 - faded;
#endif
#ifdef HAZE
  pixel.rgb = mix(pixel.rgb, haze.rgb, clamp(farness, 0.0, 1.0));
#endif
}
