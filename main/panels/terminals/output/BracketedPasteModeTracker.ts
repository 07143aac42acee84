const BRACKETED_PASTE_ENABLE = "\u001B[?2004h"
const BRACKETED_PASTE_DISABLE = "\u001B[?2004l"

/** Tells when a shell begins or ends to take pasted text as text and not as keys. */
export class BracketedPasteModeTracker {
  #tail = ""

  /** Null when nothing has changed. */
  read(output: string): boolean | null {
    const text = this.#tail + output
    this.#tail = text.slice(1 - BRACKETED_PASTE_ENABLE.length)
    const enabledAt = text.lastIndexOf(BRACKETED_PASTE_ENABLE)
    const disabledAt = text.lastIndexOf(BRACKETED_PASTE_DISABLE)
    return enabledAt === disabledAt ? null : enabledAt > disabledAt
  }
}
