// Prints the size of an SVG, and draws it if there is a target. This is plain JavaScript because the process runs the file
// directly.
import { readFile } from 'node:fs/promises'
import sharp from 'sharp'

const [timeout, source = '', target, boxWidth, boxHeight] = process.argv.slice(2)
// The process ends itself, because the core may have ended meanwhile. `process.exit` would wait for the thread that draws.
setTimeout(() => process.kill(process.pid, 'SIGKILL'), Number(timeout)).unref()
// Sharp gets the content and not the path. Otherwise the SVG could include other pictures from its folder.
const svg = await readFile(source)
const { width, height } = await sharp(svg).metadata()
process.stdout.write(JSON.stringify({ width, height }))
if (target) {
  const scale = Math.max(Number(boxWidth) / width, Number(boxHeight) / height)
  await sharp(svg, { density: Math.min(72 * scale, 100_000) })
    .resize(Number(boxWidth) || null, Number(boxHeight) || null, { fit: 'outside' })
    .webp({ lossless: true, effort: 2 })
    .toFile(target)
}
