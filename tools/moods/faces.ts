/*
 * Composes whole mood faces by joining fragments. `moodFaces` maps the part of a file name after
 * the family to a function that takes the body and returns SVG, and `drawMood` throws for a name
 * that isn't there. Fragments are painted in the order in which they are written. Cheeks, the one
 * part that depends on the body, go first, so that the eyes, mouth and extra lie over them.
 */
import type { CharacterBody } from './character_bodies.ts'
import { brows, cheeks, extras, eyes, mouths } from './face_parts.ts'

/**
 * Takes the body even where a face ignores it, so that `drawMood` can call all faces alike.
 */
type Face = (body: CharacterBody) => string

/**
 * Ignores the body: these faces have the same SVG on both characters and get their ink through
 * `currentColor`.
 */
const withoutCheeks =
  (...parts: readonly string[]): Face =>
  () =>
    parts.join('')

/**
 * Gives the cheeks their default look. It can't pass options, so a face with other cheeks calls
 * `cheeks` itself.
 */
const withCheeks =
  (...parts: readonly string[]): Face =>
  (body) =>
    cheeks(body) + parts.join('')

/**
 * Stronger and larger cheeks, 0.8 higher than usual, with the hatching painted over them.
 */
const shyCheeks = (body: CharacterBody) =>
  cheeks(body, { strength: 0.85, y: 37.8, size: 5.8 }) + extras.hatching

/**
 * Mood faces by the names of their files. The eyes express the mood, the mouth supports or contradicts it, and at most one
 * extra explains more. This keeps similar moods distinguishable at small sizes.
 */
export const moodFaces: Readonly<Record<string, Face>> = {
  big_smile: withCheeks(eyes.up, mouths.open),
  happy: withCheeks(eyes.up, mouths.smile),
  smile: withCheeks(eyes.dot, mouths.smile),
  love: withCheeks(eyes.heart, mouths.smile),
  shy: (body) => shyCheeks(body) + eyes.down + mouths.tiny,
  angry: (body) => cheeks(body, { strength: 0.75 }) + brows.angry + eyes.dot + mouths.frown,
  blood: withoutCheeks(eyes.squint, mouths.wave, extras.blood),
  sad: withoutCheeks(brows.sad, eyes.dot, mouths.frown),
  speechless: withoutCheeks(eyes.flat, mouths.flat, extras.drop),
  awkward: withCheeks(eyes.dot, mouths.wave, extras.drop),
  contempt: withoutCheeks(eyes.side, mouths.flat),
  crash: withoutCheeks(eyes.squint, mouths.wail, extras.drop),
  shock: withoutCheeks(brows.raised, eyes.wide, mouths.wail),
  excuse_me: withoutCheeks(brows.doubting, eyes.half, mouths.aslant),
  wtf: withoutCheeks(brows.doubting, eyes.uneven, mouths.o),
  mask: withoutCheeks(eyes.dot, extras.mask),
  poor: (body) => cheeks(body, { strength: 0.4 }) + brows.sad + eyes.wet + mouths.tiny,
  touch: withCheeks(eyes.wet, mouths.wave),
  cry: withoutCheeks(extras.tears, eyes.down, mouths.wail),
  // The light blue replaces the cheek colour of the body, but the opacity still depends on the
  // body.
  cold: (body) =>
    cheeks(body, { strength: 0.9, size: 5.4, colour: '#7cc4ee' }) + brows.sad + eyes.dot + mouths.clenched,
  hard: withoutCheeks(eyes.squint, mouths.clenched),
  sigh: withoutCheeks(brows.sad, eyes.down, mouths.small, extras.sigh),
  sleep: (body) => cheeks(body, { strength: 0.4 }) + eyes.down + mouths.smirk + extras.bubble,
  vomit: withoutCheeks(eyes.squint, extras.spew),
  xie_yan: withCheeks(eyes.side, mouths.smirk),

  // Mood faces without red cheeks.
  wu_leyanwangwang: withoutCheeks(brows.raised, eyes.wet, mouths.frown),
  wu_la: withoutCheeks(eyes.up, mouths.o, extras.note),
  wu_okokok: withoutCheeks(eyes.wink, mouths.smile, extras.okay),
  wu_saihong_luchi_smile: withoutCheeks(eyes.dot, mouths.teeth),
  wu_saihong_smile_1: withoutCheeks(eyes.up, mouths.tongue),
  wu_saihong_smile: withoutCheeks(eyes.dot, mouths.cat),
  wu_xieyan: withoutCheeks(eyes.side, mouths.frown),
  wu_big_smile: withoutCheeks(eyes.up, mouths.teeth),
  wu_ronghuale: withoutCheeks(eyes.spiral, mouths.wave),
  wu_tiger: withoutCheeks(extras.stripes, eyes.dot, mouths.cat, extras.whiskers),
  wu_ye: withoutCheeks(eyes.wink, mouths.open, extras.victory),
  wu_sleep: withoutCheeks(eyes.down, mouths.small, extras.moon),

  // Mood faces that exist only on the comma or only on the maple leaf.
  g_bixin: withCheeks(eyes.wink, mouths.smile, extras.heart),
  g_smile: withCheeks(eyes.dot, mouths.open),
  xieyan_angry: (body) =>
    cheeks(body, { strength: 0.95, size: 5.4 }) + brows.angry + eyes.side + mouths.frown,
  wuyan_cry: withoutCheeks(extras.tears, eyes.squint, mouths.wail),
  surprise: (body) => cheeks(body, { strength: 0.35 }) + brows.raised + eyes.wide + mouths.o,
  di_tie_lao_ren: withoutCheeks(eyes.half, extras.glasses, mouths.wave),
  // Only the size is given, so strength and height keep their defaults. The horizontal radius of
  // 6.2 makes the vertical one about 4.1.
  gan_fan_ing: (body) => cheeks(body, { size: 6.2 }) + eyes.up + mouths.small + extras.bowl,
  gan_fan: withCheeks(eyes.star, mouths.tongue, extras.bowl),
  miao_shy: (body) => shyCheeks(body) + eyes.up + mouths.cat,
  proud: withCheeks(brows.raised, eyes.down, mouths.smirk),
  baiyan_question: withoutCheeks(eyes.lookingUp, mouths.aslant, extras.question),
  da_da_de_wen_hao: withoutCheeks(eyes.dot, mouths.small, extras.largeQuestion),
  dadadewenhao_wuyu: withoutCheeks(eyes.flat, mouths.flat, extras.largeQuestion),
  deyi_smile: withCheeks(eyes.half, mouths.smirk),
  // The lenses reach down to y = 37.6. Cheeks at 41 with a vertical radius of about 2.9 begin at
  // 38.1, just below them; at the default height they would be partly hidden.
  cool: (body) => cheeks(body, { strength: 0.4, y: 41 }) + eyes.sunglasses + mouths.smirk,
  kiss: (body) => cheeks(body, { strength: 0.7 }) + eyes.wink + mouths.small + extras.kiss,
  chigua: withCheeks(eyes.side, mouths.open, extras.melon),
  clown: withoutCheeks(extras.paint, eyes.dot, extras.nose, mouths.smile),
}
