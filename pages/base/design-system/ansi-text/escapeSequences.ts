/* oxlint-disable no-control-regex -- escape sequences begin with the escape character */

/**
 * A text that the terminal keeps to itself: an operating system command, or one of its siblings. BEL or the
 * string terminator ends it; any other sequence breaks it off.
 */
const OSC = /\u001B[\]PX^_][^\u0007\u001B]*(?:\u0007|\u001B\\)?/g

const CSI_COMPLETE_RE = /\u001B\[([0-?]*)[ -/]*([@-~]?)/g

/** Such as the choice of a character set. */
const OTHER = /\u001B(?!\[)[ -/]*[0-~]?/g

const PARTIAL = /\u001B(?:\[[0-?]*[ -/]*|[\]PX^_][^\u0007\u001B]*\u001B?|[ -/]*)$/

/**
 * The text up to a sequence that its end cuts in two. The rest comes with the next and longer text of the
 * same stream.
 */
export function trimTrailingPartialEscape(input: string): string {
  const last = input.lastIndexOf("\u001B")
  if (last < 0) return input
  // The last escape character may be half of what ends an operating system command.
  const start = input.lastIndexOf("\u001B", last - 1)
  const from = last === input.length - 1 && start >= 0 ? start : last
  const partial = PARTIAL.exec(input.slice(from))
  return partial ? input.slice(0, from + partial.index) : input
}

function stripOscSequences(input: string): string {
  return input.replaceAll(OSC, "")
}

/** Anything but the colours and decorations that most output has, written as usual. */
const UNUSUAL = /\u001B(?!\[[\d;]*m)/

/** Leaves only what colours the text, in the way that the parser reads it. */
export function keepStyleSequences(input: string): string {
  if (!UNUSUAL.test(input)) return input
  return stripOscSequences(input)
    .replaceAll(OTHER, "")
    .replaceAll(CSI_COMPLETE_RE, (sequence, parameters: string, final: string) =>
      final !== "m"
        ? ""
        : parameters.includes(":")
          ? `\u001B[${splitColons(parameters)}m`
          : sequence
    )
}

/** Colours may be written with colons too: "38:2::255:0:0" is "38;2;255;0;0". */
function splitColons(parameters: string): string {
  return parameters
    .replaceAll(/([34]8:2):\d*(?=(?::\d+){3})/g, "$1")
    .replaceAll(/[34]8:[\d:]+/g, (colour) => colour.replaceAll(":", ";"))
    .replaceAll(/:\d*/g, "")
}
