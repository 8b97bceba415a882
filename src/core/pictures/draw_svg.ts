import { execFile } from 'node:child_process'
import { open } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { promisify } from 'node:util'
import pLimit from 'p-limit'
import type { Box } from './thumbnails.ts'

const program = fileURLToPath(new URL('./svg_process.js', import.meta.url))

/** Draws one SVG at a time, because each process needs 70 MB of memory. */
export const limitSvgs = pLimit(1)

/** Paths of SVGs that couldn't be drawn. Another attempt would take as long again. */
const failed = new Set<string>()

/** Whether a file is an SVG. Checks its content, because websites can send an SVG under any name. */
export async function isSvg(path: string): Promise<boolean> {
  const file = await open(path)
  try {
    // An SVG can begin with long comments.
    const { buffer } = await file.read(Buffer.alloc(10_000), 0, 10_000, 0)
    return buffer.includes('<svg')
  } finally {
    await file.close()
  }
}

/**
 * Draws an SVG so that it covers the box, and writes it as a WebP. The page never gets the SVG itself, because it could block the
 * page.
 */
export async function drawSvg(path: string, target: string, box: Box, timeout?: number): Promise<boolean> {
  await runProgram([path, target, String(box.width), String(box.height)], timeout)
  return true
}

/** Returns the width and height that an SVG gives for itself. */
export const svgSize = (path: string): Promise<Box> =>
  limitSvgs(async () => JSON.parse(await runProgram([path])))

/** Opens an SVG in a process of its own, which ends after `timeout` ms: an SVG can repeat its parts millions of times. */
async function runProgram(
  parameters: readonly [path: string, ...string[]],
  timeout = 10_000,
): Promise<string> {
  const [path] = parameters
  if (failed.has(path)) throw new Error('This SVG can’t be drawn')
  try {
    return (await promisify(execFile)(process.execPath, [program, String(timeout), ...parameters])).stdout
  } catch (error) {
    failed.add(path)
    throw error
  }
}
