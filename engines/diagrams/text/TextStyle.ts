/** The styles of a run of text, as bits of one number. */
export const TextStyle = {
  bold: 1,
  italic: 2,
  mono: 4,
  underline: 8,
  strike: 16
} as const

const attributes: readonly (readonly [bit: number, attribute: string])[] = [
  [TextStyle.bold, ' font-weight="640"'],
  [TextStyle.italic, ' font-style="italic"'],
  [TextStyle.mono, ' font-family="var(--tavrin-font-mono,ui-monospace,monospace)"']
]

/** The attributes of an SVG text that has these styles. */
export function writeTextStyle(style: number): string {
  if (style === 0) return ""
  let written = ""
  for (const [bit, attribute] of attributes) if (style & bit) written += attribute
  const lines = [
    style & TextStyle.underline ? "underline" : "",
    style & TextStyle.strike ? "line-through" : ""
  ].filter(Boolean)
  return lines.length > 0 ? `${written} text-decoration="${lines.join(" ")}"` : written
}
