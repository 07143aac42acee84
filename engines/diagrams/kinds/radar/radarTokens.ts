import type { SourceScanner } from "../../source/SourceScanner.ts"

export interface RadarToken {
  readonly type: "word" | "graticule" | "boolean" | "name" | "number" | "text" | "sign" | "break"
  readonly text: string
  readonly at: number
}

/** Tried in this order; the first that matches wins. */
const rules: readonly (readonly [type: RadarToken["type"] | "blank", pattern: RegExp])[] = [
  ["word", /radar-beta:/y],
  ["word", /radar(?:-beta)?(?![-\w])/y],
  ["word", /(?:showLegend|graticule|curve|ticks|axis|max|min)(?![-\w])/y],
  ["sign", /[:,[\]{}]/y],
  ["graticule", /(?:circle|polygon)(?![-\w])/y],
  ["boolean", /(?:true|false)(?![-\w])/y],
  ["text", /"[^"]*"|'[^']*'/y],
  // A name that began with a digit would take every number.
  ["name", /(?!\d)[-\w]*\w/y],
  // Digits are searched for a point once, not from each of them.
  ["number", /(?:(?<![0-9])[0-9]+\.[0-9]+(?!\.))|(?:0|[1-9][0-9]*(?!\.))/y],
  ["break", /\n/y],
  ["blank", /[^\S\n]+/y]
]

export function readRadarTokens(scanner: SourceScanner): readonly RadarToken[] {
  const tokens: RadarToken[] = []
  while (!scanner.isAtEnd) {
    const at = scanner.at
    const rule = rules.find(([, pattern]) => scanner.take(pattern))
    if (!rule) throw scanner.error("This sign means nothing here.", at)
    const [type] = rule
    const text = scanner.text.slice(at, scanner.at)
    if (type !== "blank")
      tokens.push({ type, text: type === "text" ? text.slice(1, -1) : text, at })
  }
  return tokens
}
