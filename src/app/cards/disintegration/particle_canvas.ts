import styles from './particle_canvas.module.css'
import type { CardPicture } from './rasterize_card.ts'
import { fragmentShader, vertexShader } from './shaders.ts'
import type { Wind } from './wind_patterns.ts'

/** Canvas pixels per px. More wouldn't look sharper, because a particle is 4 px wide. */
const pixelRatio = Math.min(2, devicePixelRatio)

/**
 * A canvas above the page on which pictures of cards fly away as particles. The GPU moves the particles, and the page only sets
 * the time. Creating the canvas takes longer than the rest of the effect, so it is created in advance and reused.
 */
export class ParticleCanvas {
  readonly #canvas = document.createElement('canvas')
  /** Element that keeps the canvas above the visible part of a scrolling list, and below what floats over the list. */
  readonly #holder = document.createElement('div')
  readonly #gl: WebGL2RenderingContext | null
  readonly #program: WebGLProgram | undefined
  #latest: ImageData | undefined

  constructor(wind: Wind) {
    this.#holder.className = styles.holder ?? ''
    this.#canvas.className = styles.canvas ?? ''
    this.#holder.append(this.#canvas)
    // Sets the canvas size before anything is drawn. Afterwards each change of size takes time.
    this.#resize(innerWidth, innerHeight)
    this.#gl = this.#canvas.getContext('webgl2')
    this.#program = this.#gl ? createProgram(this.#gl, wind) : undefined
  }

  /**
   * Whether the canvas can be used. Browsers discard the WebGL context of a page that was hidden for long, and some devices
   * don't support WebGL.
   */
  get isUsable(): boolean {
    return this.#gl?.isContextLost() === false
  }

  /** Gives the canvas its size for this page in advance, because changing the size takes time. */
  prepareSize(page: HTMLElement): void {
    // The canvas is in use: particles of another card are still flying.
    if (this.#holder.isConnected) return
    this.#placeOn(page)
    this.#holder.remove()
  }

  /** Lets the picture of a card fly away from its place on the screen, above everything on the page. */
  async flyAway({ pixels, bounds }: CardPicture, page: HTMLElement, duration: number): Promise<void> {
    const [gl, program] = [this.#gl, this.#program]
    if (!gl || !program) return
    this.#latest = pixels
    const canvasBounds = this.#placeOn(page)
    gl.viewport(0, 0, this.#canvas.width, this.#canvas.height)
    const uniform = (name: string) => gl.getUniformLocation(program, name)
    gl.uniform2f(uniform('corner'), bounds.x - canvasBounds.x, bounds.y - canvasBounds.y)
    gl.uniform2f(uniform('size'), bounds.width, bounds.height)
    gl.uniform2f(uniform('view'), canvasBounds.width, canvasBounds.height)
    gl.uniform1f(uniform('columns'), pixels.width)
    gl.uniform1f(uniform('ratio'), pixelRatio)
    gl.bufferData(gl.ARRAY_BUFFER, pixels.data, gl.STREAM_DRAW)
    const time = uniform('time')
    // Sets the start one frame back, so that the particles have already moved in the first frame.
    const start = performance.now() - 1000 / 60
    // If the user deletes another entry meanwhile, only the particles of that entry are drawn.
    const isLatest = () => this.#latest === pixels
    const progress = () => (performance.now() - start) / duration
    while (progress() < 1 && isLatest()) {
      gl.uniform1f(time, progress())
      gl.drawArrays(gl.POINTS, 0, pixels.width * pixels.height)
      await new Promise(requestAnimationFrame)
    }
    if (isLatest()) this.#holder.remove()
  }

  #placeOn(page: HTMLElement): DOMRect {
    this.#canvas.style.height = `${page.clientHeight}px`
    page.append(this.#holder)
    const canvasBounds = this.#canvas.getBoundingClientRect()
    this.#resize(canvasBounds.width, canvasBounds.height)
    return canvasBounds
  }

  #resize(wide: number, high: number): void {
    const [width, height] = [Math.round(wide * pixelRatio), Math.round(high * pixelRatio)]
    if (this.#canvas.width !== width) this.#canvas.width = width
    if (this.#canvas.height !== height) this.#canvas.height = height
  }
}

function createProgram(gl: WebGL2RenderingContext, wind: Wind): WebGLProgram {
  const program = gl.createProgram()
  const add = (kind: number, source: string) => {
    const shader = gl.createShader(kind) as WebGLShader
    gl.shaderSource(shader, source)
    gl.compileShader(shader)
    gl.attachShader(program, shader)
  }
  add(gl.VERTEX_SHADER, vertexShader(wind))
  add(gl.FRAGMENT_SHADER, fragmentShader)
  // Doesn't check for shader errors: the check would wait until the shaders are compiled, which happens in the background.
  gl.linkProgram(program)
  // biome-ignore lint/correctness/useHookAtTopLevel: this is a WebGL function and not a hook
  gl.useProgram(program)
  gl.enable(gl.BLEND)
  gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA)
  gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer())
  gl.enableVertexAttribArray(0)
  gl.vertexAttribPointer(0, 4, gl.UNSIGNED_BYTE, true, 0, 0)
  // Draws one invisible particle, because drivers do much of their work when something is drawn for the first time.
  gl.bufferData(gl.ARRAY_BUFFER, new Uint8Array(4), gl.STREAM_DRAW)
  gl.drawArrays(gl.POINTS, 0, 1)
  return program
}
