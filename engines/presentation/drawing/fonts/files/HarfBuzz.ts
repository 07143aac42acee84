/** What both modules of HarfBuzz have. Every number but a measure is an address. */
export interface FaceFunctions {
  readonly memory: WebAssembly.Memory
  malloc(bytes: number): number
  free(at: number): void
  hb_blob_create(at: number, bytes: number, mode: number, user: number, destroy: number): number
  hb_blob_destroy(blob: number): void
  hb_face_create(blob: number, index: number): number
  hb_face_destroy(face: number): void
}

/** What of harfbuzz.wasm is used here. */
interface Functions extends FaceFunctions {
  hb_font_create(face: number): number
  hb_font_destroy(font: number): void
  hb_font_get_nominal_glyph(font: number, codePoint: number, glyph: number): number
  hb_font_draw_glyph(font: number, glyph: number, funcs: number, user: number): void
  hb_buffer_create(): number
  hb_buffer_clear_contents(buffer: number): void
  hb_buffer_add_utf16(buffer: number, at: number, of: number, from: number, length: number): void
  hb_buffer_set_script(buffer: number, script: number): void
  hb_buffer_guess_segment_properties(buffer: number): void
  hb_buffer_get_glyph_infos(buffer: number, length: number): number
  hb_buffer_get_glyph_positions(buffer: number, length: number): number
  hb_shape(font: number, buffer: number, features: number, count: number): void
  hb_draw_funcs_create(): number
  hb_draw_funcs_set_move_to_func: SetDrawFunction
  hb_draw_funcs_set_line_to_func: SetDrawFunction
  hb_draw_funcs_set_quadratic_to_func: SetDrawFunction
  hb_draw_funcs_set_cubic_to_func: SetDrawFunction
  hb_draw_funcs_set_close_path_func: SetDrawFunction
}

interface Exports extends Functions {
  readonly __wasm_call_ctors: () => void
  /** Functions that the module calls by their number. */
  readonly __indirect_function_table: WebAssembly.Table
}

type SetDrawFunction = (funcs: number, func: number, user: number, destroy: number) => void

export interface GlyphPlace {
  readonly glyph: number
  /** In font units, as all here. */
  readonly advance: number
  readonly x: number
  readonly y: number
}

/** Takes the outline of a glyph. */
export interface OutlineSink {
  (command: "M" | "L" | "Q" | "C" | "Z", ...points: number[]): void
}

/** An open face; `close` gives its memory back. */
export interface OpenFace {
  readonly font: number
  readonly face: number
}

const WRITABLE = 2
/** "Latn" */
const LATIN = 0x4c61746e
/** Longer texts go in pieces, so that no text needs much memory at once. */
const TEXT_UNITS = 4096
/** Four system fonts for Chinese, Japanese and Korean fit. */
const MOST_MEMORY = 1024 * 1024 * 1024
const PAGE = 65_536
const POSITION_WORDS = 5

/** The shaping engine that browsers draw text with, so what it measures is what they draw. */
export class HarfBuzz {
  readonly #exports: Functions
  readonly #callable: WebAssembly.Table
  readonly #buffer: number
  readonly #text: number
  /** A number that a call answers with. */
  readonly #answer: number
  #drawFunctions = 0
  #sink: OutlineSink = () => {}

  constructor(module: WebAssembly.Module) {
    const instance = new WebAssembly.Instance(module, {
      env: {
        _emscripten_runtime_keepalive_clear: () => {},
        _setitimer_js: () => 0,
        _abort_js: () => {
          throw new Error("HarfBuzz gave up.")
        },
        emscripten_resize_heap: (bytes) => this.#grow(bytes >>> 0)
      },
      wasi_snapshot_preview1: { proc_exit: () => {} }
    })
    const {
      __wasm_call_ctors: start,
      __indirect_function_table: callable,
      ...functions
    } = instance.exports as unknown as Exports
    this.#exports = functions
    this.#callable = callable
    start()
    this.#buffer = this.#exports.hb_buffer_create()
    this.#text = this.#exports.malloc(TEXT_UNITS * 2)
    this.#answer = this.#exports.malloc(4)
  }

  #grow(bytes: number): number {
    const { memory } = this.#exports
    if (bytes > MOST_MEMORY) return 0
    try {
      memory.grow(Math.ceil((bytes - memory.buffer.byteLength) / PAGE))
      return 1
    } catch {
      return 0
    }
  }

  /** Gives the address, or 0 when there is no room. */
  store(bytes: Uint8Array): number {
    const at = this.#exports.malloc(bytes.length)
    if (at !== 0) this.bytesAt(at, bytes.length).set(bytes)
    return at
  }

  /** Valid until the next call of anything here. */
  bytesAt(at: number, length: number): Uint8Array<ArrayBuffer> {
    return new Uint8Array(this.#exports.memory.buffer, at, length)
  }

  free(at: number): void {
    this.#exports.free(at)
  }

  open(at: number, length: number, index: number): OpenFace {
    const hb = this.#exports
    const blob = hb.hb_blob_create(at, length, WRITABLE, 0, 0)
    const face = hb.hb_face_create(blob, index)
    hb.hb_blob_destroy(blob)
    return { face, font: hb.hb_font_create(face) }
  }

  close({ face, font }: OpenFace): void {
    this.#exports.hb_font_destroy(font)
    this.#exports.hb_face_destroy(face)
  }

  /** 0 when the face lacks the character. */
  glyphOf(font: number, codePoint: number): number {
    const found = this.#exports.hb_font_get_nominal_glyph(font, codePoint, this.#answer)
    return found ? this.#number() : 0
  }

  width(font: number, text: string): number {
    let width = 0
    for (const glyphs of this.#shape(font, text)) {
      for (let i = 0; i < glyphs.positions.length; i += POSITION_WORDS) {
        width += glyphs.positions[i]!
      }
    }
    return width
  }

  /** In the order in which they are drawn, from left to right. */
  glyphs(font: number, text: string): readonly GlyphPlace[] {
    return [...this.#shape(font, text)].flatMap(({ infos, positions }) =>
      Array.from({ length: positions.length / POSITION_WORDS }, (_, i) => ({
        glyph: infos[i * POSITION_WORDS]!,
        advance: positions[i * POSITION_WORDS]!,
        x: positions[i * POSITION_WORDS + 2]!,
        y: positions[i * POSITION_WORDS + 3]!
      }))
    )
  }

  /** All letters must be of one script. */
  *#shape(font: number, text: string) {
    const hb = this.#exports
    for (let start = 0; start < text.length; start += TEXT_UNITS) {
      const length = Math.min(TEXT_UNITS, text.length - start)
      const units = new Uint16Array(hb.memory.buffer, this.#text, length)
      for (let i = 0; i < length; i++) units[i] = text.charCodeAt(start + i)
      hb.hb_buffer_clear_contents(this.#buffer)
      hb.hb_buffer_add_utf16(this.#buffer, this.#text, length, 0, length)
      // Without letters there is nothing to guess from, and browsers take signs and digits for Latin.
      if (!/\p{L}/u.test(text)) hb.hb_buffer_set_script(this.#buffer, LATIN)
      hb.hb_buffer_guess_segment_properties(this.#buffer)
      hb.hb_shape(font, this.#buffer, 0, 0)
      const infos = hb.hb_buffer_get_glyph_infos(this.#buffer, this.#answer)
      const positions = hb.hb_buffer_get_glyph_positions(this.#buffer, this.#answer)
      const words = this.#number() * POSITION_WORDS
      yield {
        infos: new Uint32Array(hb.memory.buffer, infos, words),
        positions: new Int32Array(hb.memory.buffer, positions, words)
      }
    }
  }

  draw(font: number, glyph: number, sink: OutlineSink): void {
    this.#drawFunctions ||= this.#createDrawFunctions()
    this.#sink = sink
    this.#exports.hb_font_draw_glyph(font, glyph, this.#drawFunctions, 0)
  }

  #createDrawFunctions(): number {
    const hb = this.#exports
    const funcs = hb.hb_draw_funcs_create()
    const callbacks = wrapCallbacks((command, ...points) => this.#sink(command, ...points))
    const setters = [
      hb.hb_draw_funcs_set_move_to_func,
      hb.hb_draw_funcs_set_line_to_func,
      hb.hb_draw_funcs_set_quadratic_to_func,
      hb.hb_draw_funcs_set_cubic_to_func,
      hb.hb_draw_funcs_set_close_path_func
    ]
    const first = this.#callable.grow(setters.length)
    for (const [i, set] of setters.entries()) {
      this.#callable.set(first + i, callbacks[i])
      set(funcs, first + i, 0, 0)
    }
    return funcs
  }

  #number(): number {
    return new Uint32Array(this.#exports.memory.buffer, this.#answer, 1)[0]!
  }
}

/**
 * Only functions of a module fit into the table through which HarfBuzz calls back, so this one takes ours in
 * and hands them out. Each has three addresses before its points and one after them.
 */
const PASSING_ON = Uint8Array.from(
  [
    [0, 0x61, 0x73, 0x6d, 1, 0, 0, 0],
    // Types, by number of points.
    [1, 41, 4],
    [0x60, 6, 0x7f, 0x7f, 0x7f, 0x7d, 0x7d, 0x7f, 0],
    [0x60, 8, 0x7f, 0x7f, 0x7f, 0x7d, 0x7d, 0x7d, 0x7d, 0x7f, 0],
    [0x60, 10, 0x7f, 0x7f, 0x7f, 0x7d, 0x7d, 0x7d, 0x7d, 0x7d, 0x7d, 0x7f, 0],
    [0x60, 4, 0x7f, 0x7f, 0x7f, 0x7f, 0],
    // Imports "e.M", "e.L", "e.Q", "e.C" and "e.Z".
    [2, 31, 5],
    [1, 0x65, 1, 0x4d, 0, 0],
    [1, 0x65, 1, 0x4c, 0, 0],
    [1, 0x65, 1, 0x51, 0, 1],
    [1, 0x65, 1, 0x43, 0, 2],
    [1, 0x65, 1, 0x5a, 0, 3],
    // The same as exports.
    [7, 21, 5],
    [1, 0x4d, 0, 0, 1, 0x4c, 0, 1, 1, 0x51, 0, 2, 1, 0x43, 0, 3, 1, 0x5a, 0, 4]
  ].flat()
)
const COMMANDS = ["M", "L", "Q", "C", "Z"] as const

function wrapCallbacks(sink: OutlineSink): readonly unknown[] {
  const functions = COMMANDS.map((command) => [
    command,
    (...values: number[]) => sink(command, ...values.slice(3, -1))
  ])
  const module = new WebAssembly.Module(PASSING_ON)
  const { exports } = new WebAssembly.Instance(module, { e: Object.fromEntries(functions) })
  return COMMANDS.map((command) => exports[command])
}
