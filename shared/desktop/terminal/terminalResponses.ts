/** What a shell asks its emulator for, in its output. */
export type TerminalResponse = "device-status" | "cursor-position"

const START = "\u001B["

/** The answers that an emulator gives, in their order: "ESC [ 0 n" and "ESC [ row ; column R". */
export function readTerminalResponses(text: string): TerminalResponse[] {
  const responses: TerminalResponse[] = []
  let at = text.indexOf(START)
  while (at !== -1) {
    const start = at + START.length
    if (text.startsWith("0n", start)) {
      responses.push("device-status")
      at = text.indexOf(START, start + 2)
      continue
    }
    const rowEnd = skipDigits(text, start)
    if (text[rowEnd] !== ";") {
      at = text.indexOf(START, at + 1)
      continue
    }
    const columnEnd = skipDigits(text, rowEnd + 1)
    if (columnEnd > rowEnd + 1 && text[columnEnd] === "R") responses.push("cursor-position")
    at = text.indexOf(START, columnEnd + 1)
  }
  return responses
}

function skipDigits(text: string, start: number): number {
  let end = start
  while (end < text.length && text[end]! >= "0" && text[end]! <= "9") end++
  return end
}

// oxlint-disable-next-line no-control-regex -- answers begin with the escape character
const RESPONSE = /\u001B\[(?:0n|\d*;\d+R)/g

/**
 * An emulator that draws old output again answers the old questions again, and at a prompt that would be
 * typed text. Gives what somebody still waits for, and takes it from `pending`.
 */
export function answersToPending(text: string, pending: TerminalResponse[]): string {
  const isAwaited = (answer: string): boolean => {
    const place = pending.indexOf(answer.endsWith("n") ? "device-status" : "cursor-position")
    if (place !== -1) pending.splice(place, 1)
    return place !== -1
  }
  return (text.match(RESPONSE) ?? []).filter(isAwaited).join("")
}
