import styles from './particle_canvas.module.css'
import { fragment, vertex } from './shaders.ts'
import type { Wind } from './wind_patterns.ts'

/** Pixels for each point. More is not sharper: a grain is four points wide. */
const ratio = Math.min(2, devicePixelRatio)

/**
 * A sheet over the page on which small pictures fly away, grain by grain. The graphics chip moves the grains; the page
 * only says how late it is. To make a sheet takes longer than all the rest, so it is made beforehand, and kept.
 */
export class ParticleCanvas {
  readonly #canvas = document.createElement('canvas')
  /** Keeps the sheet over what one sees of a list that scrolls, and under what floats there. */
  readonly #holder = document.createElement('div')
  readonly #gl: WebGL2RenderingContext | null
  readonly #program: WebGLProgram | undefined
  #latest: ImageData | undefined

  constructor(wind: Wind) {
    this.#holder.className = styles.holder ?? ''
    this.#canvas.className = styles.sheet ?? ''
    this.#holder.append(this.#canvas)
    // Before anything is drawn on it: afterwards each change of its size is work.
    this.#fit(innerWidth, innerHeight)
    this.#gl = this.#canvas.getContext('webgl2')
    this.#program = this.#gl ? link(this.#gl, wind) : undefined
  }

  /** Browsers take it away from a page that was long out of sight, and some devices have none. */
  get isThere(): boolean {
    return this.#gl?.isContextLost() === false
  }

  /** Takes the size that it will have over this page, which is work, too. */
  prepareFor(page: HTMLElement): void {
    // Something still flies there.
    if (this.#holder.isConnected) return
    this.#cover(page)
    this.#holder.remove()
  }

  /** Lets a picture that fills this place on the screen fly away, over all that lies on the page. */
  async fly(picture: ImageData, place: DOMRect, page: HTMLElement, duration: number): Promise<void> {
    const [gl, program] = [this.#gl, this.#program]
    if (!gl || !program) return
    this.#latest = picture
    const sheet = this.#cover(page)
    gl.viewport(0, 0, this.#canvas.width, this.#canvas.height)
    const spot = (name: string) => gl.getUniformLocation(program, name)
    gl.uniform2f(spot('corner'), place.x - sheet.x, place.y - sheet.y)
    gl.uniform2f(spot('size'), place.width, place.height)
    gl.uniform2f(spot('view'), sheet.width, sheet.height)
    gl.uniform1f(spot('columns'), picture.width)
    gl.uniform1f(spot('ratio'), ratio)
    gl.bufferData(gl.ARRAY_BUFFER, picture.data, gl.STREAM_DRAW)
    const time = spot('time')
    // The first picture that one sees has moved already.
    const start = performance.now() - 1000 / 60
    // A hasty person deletes the next one meanwhile, and then that one flies.
    const isLatest = () => this.#latest === picture
    const share = () => (performance.now() - start) / duration
    while (share() < 1 && isLatest()) {
      gl.uniform1f(time, share())
      gl.drawArrays(gl.POINTS, 0, picture.width * picture.height)
      await new Promise(requestAnimationFrame)
    }
    if (isLatest()) this.#holder.remove()
  }

  #cover(page: HTMLElement): DOMRect {
    this.#canvas.style.height = `${page.clientHeight}px`
    page.append(this.#holder)
    const sheet = this.#canvas.getBoundingClientRect()
    this.#fit(sheet.width, sheet.height)
    return sheet
  }

  #fit(wide: number, high: number): void {
    const [width, height] = [Math.round(wide * ratio), Math.round(high * ratio)]
    if (this.#canvas.width !== width) this.#canvas.width = width
    if (this.#canvas.height !== height) this.#canvas.height = height
  }
}

function link(gl: WebGL2RenderingContext, wind: Wind): WebGLProgram {
  const program = gl.createProgram()
  const add = (kind: number, source: string) => {
    const shader = gl.createShader(kind) as WebGLShader
    gl.shaderSource(shader, source)
    gl.compileShader(shader)
    gl.attachShader(program, shader)
  }
  add(gl.VERTEX_SHADER, vertex(wind))
  add(gl.FRAGMENT_SHADER, fragment)
  // Nothing is asked here: a question would wait until all this is done, and it is done beside the page.
  gl.linkProgram(program)
  // biome-ignore lint/correctness/useHookAtTopLevel: it only looks like one
  gl.useProgram(program)
  gl.enable(gl.BLEND)
  gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA)
  gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer())
  gl.enableVertexAttribArray(0)
  gl.vertexAttribPointer(0, 4, gl.UNSIGNED_BYTE, true, 0, 0)
  // One grain that nobody sees: drivers do much of their work when something is drawn for the first time.
  gl.bufferData(gl.ARRAY_BUFFER, new Uint8Array(4), gl.STREAM_DRAW)
  gl.drawArrays(gl.POINTS, 0, 1)
  return program
}
