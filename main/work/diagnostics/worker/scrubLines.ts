import { scrubDiagnosticValue, scrubText, type JsonValue } from "#shared/helpers/redaction/index.ts"

/** How much of a text is looked at around a place where it might be cut. */
const NEAR = 500
const MAX_TRIES = 40
/** A key is shorter. A file that somebody has put into a log may be longer. */
const MAX_HELD = 1_000_000

/** Nothing but letters and digits, as the lines of a private key are. */
const KEY_TEXT = /^[\sA-Za-z\d+/=]*$/

/**
 * Takes the secrets out of a long text, some of it at a time. It is cut only where no secret can go on from
 * one line to the next.
 */
export async function* scrubLines(
  texts: AsyncIterable<string>,
  leaveOut: (what: string) => void
): AsyncGenerator<string> {
  let held = ""
  let isInKeyText = false
  let hasLeftOut = false
  for await (const text of texts) {
    held += text
    if (isInKeyText) {
      held = withoutKeyText(held)
      isInKeyText = held === ""
    }
    const cut = findCut(held)
    if (cut > 0) {
      yield scrubWhole(held.slice(0, cut))
      held = held.slice(cut)
    } else if (held.length > MAX_HELD) {
      yield "[A long stretch without words is left out]\n"
      hasLeftOut = true
      isInKeyText = true
      held = ""
    }
  }
  if (hasLeftOut) leaveOut("Long stretches without words are left out")
  if (held) yield scrubWhole(held)
}

/** The last place between two lines that have nothing to do with each other; 0 where there is none. */
function findCut(text: string): number {
  let place = text.lastIndexOf("\n", text.length - 2)
  for (let tries = 0; place > 0 && tries < MAX_TRIES; tries++) {
    const lineStart = text.lastIndexOf("\n", place - 1)
    if (!KEY_TEXT.test(text.slice(lineStart + 1, place)) && isApart(text, place + 1)) {
      return place + 1
    }
    place = lineStart
  }
  return 0
}

function isApart(text: string, cut: number): boolean {
  const before = text.slice(Math.max(0, cut - NEAR), cut)
  const after = text.slice(cut, cut + NEAR)
  return scrubText(before) + scrubText(after) === scrubText(before + after)
}

function withoutKeyText(text: string): string {
  for (let start = 0; start < text.length;) {
    const end = text.indexOf("\n", start) + 1 || text.length
    if (!KEY_TEXT.test(text.slice(start, end))) return text.slice(start)
    start = end
  }
  return ""
}

/** Records in JSON say by their names what is secret in them. */
function scrubWhole(text: string): string {
  return text
    .split(/^(\{.*\})$/m)
    .map((part, index) => (index % 2 === 1 ? scrubRecord(part) : part && scrubText(part)))
    .join("")
}

function scrubRecord(line: string): string {
  try {
    return JSON.stringify(scrubDiagnosticValue(JSON.parse(line) as JsonValue))
  } catch {
    return scrubText(line)
  }
}
