import type { Body } from './bodies.ts'
import { brows, cheeks, extras, eyes, mouths } from './parts.ts'

type Face = (body: Body) => string

const plain =
  (...parts: readonly string[]): Face =>
  () =>
    parts.join('')

const rosy =
  (...parts: readonly string[]): Face =>
  (body) =>
    cheeks(body) + parts.join('')

const shyCheeks = (body: Body) => cheeks(body, { strength: 0.85, y: 37.8, size: 5.8 }) + extras.hatching

/**
 * The faces by the names of their files. The eyes express the mood, the mouth supports or contradicts it, and at most one extra
 * explains more. This keeps similar moods distinguishable at small sizes.
 */
export const faces: Readonly<Record<string, Face>> = {
  big_smile: rosy(eyes.up, mouths.open),
  happy: rosy(eyes.up, mouths.smile),
  smile: rosy(eyes.dot, mouths.smile),
  love: rosy(eyes.heart, mouths.smile),
  shy: (body) => shyCheeks(body) + eyes.down + mouths.tiny,
  angry: (body) => cheeks(body, { strength: 0.75 }) + brows.angry + eyes.dot + mouths.frown,
  blood: plain(eyes.squint, mouths.wave, extras.blood),
  sad: plain(brows.sad, eyes.dot, mouths.frown),
  speechless: plain(eyes.flat, mouths.flat, extras.drop),
  awkward: rosy(eyes.dot, mouths.wave, extras.drop),
  contempt: plain(eyes.side, mouths.flat),
  crash: plain(eyes.squint, mouths.wail, extras.drop),
  shock: plain(brows.raised, eyes.wide, mouths.wail),
  excuse_me: plain(brows.doubting, eyes.half, mouths.aslant),
  wtf: plain(brows.doubting, eyes.uneven, mouths.o),
  mask: plain(eyes.dot, extras.mask),
  poor: (body) => cheeks(body, { strength: 0.4 }) + brows.sad + eyes.wet + mouths.tiny,
  touch: rosy(eyes.wet, mouths.wave),
  cry: plain(extras.tears, eyes.down, mouths.wail),
  cold: (body) =>
    cheeks(body, { strength: 0.9, size: 5.4, colour: '#7cc4ee' }) + brows.sad + eyes.dot + mouths.clenched,
  hard: plain(eyes.squint, mouths.clenched),
  sigh: plain(brows.sad, eyes.down, mouths.small, extras.sigh),
  sleep: (body) => cheeks(body, { strength: 0.4 }) + eyes.down + mouths.smirk + extras.bubble,
  vomit: plain(eyes.squint, extras.spew),
  xie_yan: rosy(eyes.side, mouths.smirk),

  // Faces without red cheeks.
  wu_leyanwangwang: plain(brows.raised, eyes.wet, mouths.frown),
  wu_la: plain(eyes.up, mouths.o, extras.note),
  wu_okokok: plain(eyes.wink, mouths.smile, extras.okay),
  wu_saihong_luchi_smile: plain(eyes.dot, mouths.teeth),
  wu_saihong_smile_1: plain(eyes.up, mouths.tongue),
  wu_saihong_smile: plain(eyes.dot, mouths.cat),
  wu_xieyan: plain(eyes.side, mouths.frown),
  wu_big_smile: plain(eyes.up, mouths.teeth),
  wu_ronghuale: plain(eyes.spiral, mouths.wave),
  wu_tiger: plain(extras.stripes, eyes.dot, mouths.cat, extras.whiskers),
  wu_ye: plain(eyes.wink, mouths.open, extras.victory),
  wu_sleep: plain(eyes.down, mouths.small, extras.moon),

  // Faces that exist only as a comma or only as a leaf.
  g_bixin: rosy(eyes.wink, mouths.smile, extras.heart),
  g_smile: rosy(eyes.dot, mouths.open),
  xieyan_angry: (body) =>
    cheeks(body, { strength: 0.95, size: 5.4 }) + brows.angry + eyes.side + mouths.frown,
  wuyan_cry: plain(extras.tears, eyes.squint, mouths.wail),
  surprise: (body) => cheeks(body, { strength: 0.35 }) + brows.raised + eyes.wide + mouths.o,
  di_tie_lao_ren: plain(eyes.half, extras.glasses, mouths.wave),
  gan_fan_ing: (body) => cheeks(body, { size: 6.2 }) + eyes.up + mouths.small + extras.bowl,
  gan_fan: rosy(eyes.star, mouths.tongue, extras.bowl),
  miao_shy: (body) => shyCheeks(body) + eyes.up + mouths.cat,
  proud: rosy(brows.raised, eyes.down, mouths.smirk),
  baiyan_question: plain(eyes.lookingUp, mouths.aslant, extras.question),
  da_da_de_wen_hao: plain(eyes.dot, mouths.small, extras.largeQuestion),
  dadadewenhao_wuyu: plain(eyes.flat, mouths.flat, extras.largeQuestion),
  deyi_smile: rosy(eyes.half, mouths.smirk),
  cool: (body) => cheeks(body, { strength: 0.4, y: 41 }) + eyes.sunglasses + mouths.smirk,
  kiss: (body) => cheeks(body, { strength: 0.7 }) + eyes.wink + mouths.small + extras.kiss,
  chigua: rosy(eyes.side, mouths.open, extras.melon),
  clown: plain(extras.paint, eyes.dot, extras.nose, mouths.smile),
}
