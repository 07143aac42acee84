/** On before any program says so: line wrapping and the cursor. */
const ON_AT_START: ReadonlySet<string> = new Set(["7", "25"])
/** Keys, the other screen, the mouse, focus and pasting. */
const KNOWN: ReadonlySet<string> = new Set(
  ["1", "47", "1000", "1002", "1003", "1004", "1005", "1006", "1015", "1047", "1049", "2004"].concat(
    ...ON_AT_START
  )
)
const START = "\u001B[?"
const CHANGE = /\u001B\[\?([\d;]+)([hl])/y
const LONGEST = 64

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
    const unfinished = text.lastIndexOf("\u001B")
    this.#tail = unfinished !== -1 && text.length - unfinished < LONGEST ? text.slice(unfinished) : ""
  }

  /** Switches the same on again, in a new emulator. */
  restore(): string {
    return [...this.#modes]
      .filter(([mode, isOn]) => isOn !== ON_AT_START.has(mode))
      .map(([mode, isOn]) => `${START}${mode}${isOn ? "h" : "l"}`)
      .join("")
  }
}
