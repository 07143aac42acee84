/** Slips that people make, each with what they meant. */
const slips: readonly (readonly [RegExp, string])[] = [
  [/ - /g, " + "],
  [/ \+ /g, " - "],
  [/ \* /g, " / "],
  [/ \/ /g, " * "],
  [/ < /g, " <= "],
  [/ <= /g, " < "],
  [/ > /g, " >= "],
  [/ >= /g, " > "],
  [/ === /g, " !== "],
  [/ !== /g, " === "],
  [/ && /g, " || "],
  [/ \|\| /g, " && "],
  [/\btrue\b/g, "false"],
  [/\bfalse\b/g, "true"],
  [/\bMath\.min\b/g, "Math.max"],
  [/\bMath\.max\b/g, "Math.min"],
  [/\bMath\.floor\b/g, "Math.round"],
  [/\bMath\.floor\b/g, "Math.ceil"],
  [/\bMath\.round\b/g, "Math.floor"],
  [/\.toUpperCase\b/g, ".toLowerCase"],
  [/\.toLowerCase\b/g, ".toUpperCase"]
]

export interface Mend {
  /** From 1. */
  readonly line: number
  /** The changed line. */
  readonly meant: string
  /** The whole text with it. */
  readonly text: string
}

/** Every text that differs from this one by one slip put right. Lines that only import or explain stay. */
export function* proposeMends(text: string): Generator<Mend> {
  const lines = text.split("\n")
  for (const [index, line] of lines.entries()) {
    if (/^\s*(?:import\b|\/\/|\/?\*)/.test(line)) continue
    for (const meant of proposeLines(line)) {
      yield { line: index + 1, meant, text: lines.with(index, meant).join("\n") }
    }
  }
}

function* proposeLines(line: string): Generator<string> {
  for (const [slip, meant] of slips) {
    for (const { 0: found, index } of line.matchAll(slip)) {
      yield line.slice(0, index) + meant + line.slice(index + found.length)
    }
  }
  for (const { 0: digits, index } of line.matchAll(/\b\d{1,9}\b/g)) {
    for (const number of [Number(digits) + 1, Number(digits) - 1]) {
      yield line.slice(0, index) + String(number) + line.slice(index + digits.length)
    }
  }
}
