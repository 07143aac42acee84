import type { TerminalResponse } from "#shared/desktop/terminal/index.ts"

/** What a program writes to be told something by the emulator. */
const TERMINAL_RESPONSE_REQUESTS: readonly (readonly [sequence: string, type: TerminalResponse])[] =
  [
    ["\u001B[5n", "device-status"],
    ["\u001B[6n", "cursor-position"]
  ]
const MAX_RESPONSE_REQUEST_LENGTH = 4

/** Finds questions in a shell's output, also when two pieces share one. */
export class TerminalResponseRequestTracker {
  #tail = ""

  read(output: string): TerminalResponse[] {
    const text = this.#tail + output
    const found: { readonly at: number; readonly type: TerminalResponse }[] = []
    for (const [sequence, type] of TERMINAL_RESPONSE_REQUESTS) {
      for (let at = text.indexOf(sequence); at !== -1; at = text.indexOf(sequence, at + 1)) {
        found.push({ at, type })
      }
    }
    this.#tail = text.slice(1 - MAX_RESPONSE_REQUEST_LENGTH)
    return found.toSorted((a, b) => a.at - b.at).map(({ type }) => type)
  }
}
