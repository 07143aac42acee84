/** Line wrapping and the cursor are on before any program says so. */
const ON_AT_START: ReadonlySet<string> = new Set(["7", "25"])
const KEYS = ["1"]
const OTHER_SCREEN = ["47", "1047", "1049"]
const MOUSE = ["1000", "1002", "1003", "1005", "1006", "1015"]
const FOCUS_AND_PASTE = ["1004", "2004"]
const KNOWN: ReadonlySet<string> = new Set([
  ...ON_AT_START,
  ...KEYS,
  ...OTHER_SCREEN,
  ...MOUSE,
  ...FOCUS_AND_PASTE
])

const START = "\u001B[?"
// oxlint-disable-next-line no-control-regex -- sequences begin with the escape character
const CHANGE = /\u001B\[\?([\d;]+)([hl])/y
/** Of one sequence that two pieces share. */
const MAX_TAIL_LENGTH = 64

/**
 * What output that is no longer kept has switched on. A full-screen program says it once, at its start;
 * an emulator that never heard of it would run pasted lines one by one.
 */
export class LostModes {
  readonly #modes = new Map<string, boolean>()
  #tail = ""

  read(output: string): void {
    const text = this.#tail + output
    for (let at = text.indexOf(START); at !== -1; at = text.indexOf(START, at + START.length)) {
      CHANGE.lastIndex = at
      const [, modes = "", sign] = CHANGE.exec(text) ?? []
      for (const mode of modes.split(";")) if (KNOWN.has(mode)) this.#modes.set(mode, sign === "h")
    }
    const last = text.slice(-MAX_TAIL_LENGTH)
    const start = last.lastIndexOf("\u001B")
    this.#tail = start === -1 ? "" : last.slice(start)
  }

  /** Switches the same on again, in a new emulator. */
  restore(): string {
    return [...this.#modes]
      .filter(([mode, isOn]) => isOn !== ON_AT_START.has(mode))
      .map(([mode, isOn]) => `${START}${mode}${isOn ? "h" : "l"}`)
      .join("")
  }
}
