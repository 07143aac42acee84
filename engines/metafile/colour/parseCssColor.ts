/** A colour as SVG takes it: six hex digits and an opacity apart. */
export interface CssColor {
  readonly color: string
  readonly opacity: number
}

const cache = new Map<string, CssColor>()

/** Reads the colour texts that the replay writes. Any other text passes as it is, opaque. */
export function parseCssColor(text: string): CssColor {
  const known = cache.get(text)
  if (known) return known
  const parsed = read(text.trim().toLowerCase())
  if (cache.size > 4096) cache.clear()
  cache.set(text, parsed)
  return parsed
}

function read(text: string): CssColor {
  if (text === "transparent") return { color: "#000000", opacity: 0 }
  if (/^#[0-9a-f]{8}$/.test(text)) {
    return { color: text.slice(0, 7), opacity: Number.parseInt(text.slice(7), 16) / 255 }
  }
  const parts = /^rgba?\((.*)\)$/
    .exec(text)?.[1]
    ?.split(/[\s,/]+/)
    .filter(Boolean)
  if (!parts || parts.length < 3) return { color: text, opacity: 1 }
  const channels = parts.slice(0, 3).map((part) => hexByte(numberOrShare(part, 255)))
  const opacity = parts[3] === undefined ? 1 : numberOrShare(parts[3], 1)
  return {
    color: `#${channels.join("")}`,
    opacity: Number.isNaN(opacity) ? 1 : Math.min(1, Math.max(0, opacity))
  }
}

function numberOrShare(part: string, whole: number): number {
  const value = Number.parseFloat(part)
  return part.endsWith("%") ? (value / 100) * whole : value
}

function hexByte(value: number): string {
  const byte = Math.min(255, Math.max(0, Math.round(value) || 0))
  return byte.toString(16).padStart(2, "0")
}
