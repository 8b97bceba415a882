/*
 * Picks a body and a face by the file name of a picture and layers them into one SVG, whose
 * `color` gives the face parts their `currentColor`.
 */
import { basename } from 'node:path'
import { type CharacterBody, characterBodies } from './character_bodies.ts'
import { moodFaces } from './faces.ts'

/** Returns a mood picture as SVG. The path selects it: "assets/images/g_smile.png" is the green comma that smiles. */
export function drawMood(path: string): string {
  // For "g_big_smile.png" the family is "g" and the name is "big_smile". A file name that doesn't
  // fit the pattern leaves no face to find, so the check below throws and names the path.
  const [, family = '', name = ''] = /^([go])_(.+)\.png$/.exec(basename(path)) ?? []
  const body: CharacterBody | undefined = characterBodies[family as keyof typeof characterBodies]
  const face = moodFaces[name]
  if (!body || !face) throw new Error(`Nobody knows how ${path} looks`)
  const { shape, shade, stem, light, dark, ink } = body
  return `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 64 64" color="${ink}">
    <defs>
      <linearGradient id="light" x1=".2" y1="0" x2=".7" y2="1">
        <stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/>
      </linearGradient>
      <clipPath id="body"><path d="${shape}"/></clipPath>
    </defs>
    ${stem ? `<path d="${stem}" stroke="#d96a1d" stroke-width="4" stroke-linecap="round" fill="none"/>` : ''}
    <path d="${shape}" fill="url(#light)"/>
    <path d="${shade}" fill="${ink}" fill-opacity=".07" clip-path="url(#body)"/>
    <g transform="${body.face}">${face(body)}</g>
  </svg>`
}
