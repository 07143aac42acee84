const number = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?%?$/i

/**
 * Writes a colour of the page with commas, as the charts read it. What is no such colour comes back as it is:
 * names and older forms are understood already.
 */
export function normalizeResolvedChartColor(color: string): string {
  const text = color.trim()
  const bracket = text.indexOf("(")
  if (bracket < 1 || !text.endsWith(")")) return color
  const name = text.slice(0, bracket).toLowerCase()
  const inside = text.slice(bracket + 1, -1).trim()
  const body = name === "color" ? extractModernSrgbArgs(inside) : inside
  if (body === undefined || !["color", "rgb", "rgba"].includes(name)) return color
  return parseModernColorBody(body, name === "color" ? 1 : 255) ?? color
}

/** The channels of a colour in sRGB; other spaces are larger. */
function extractModernSrgbArgs(inside: string): string | undefined {
  const [, space, body] = /^(\S+)\s+(.*)$/s.exec(inside) ?? []
  return space?.toLowerCase() === "srgb" ? body!.trim() : undefined
}

function parseModernColorBody(body: string, whole: number): string | undefined {
  if (/[,()]/.test(body)) return undefined
  const [channels = "", alpha, ...more] = body.split("/").map((part) => part.trim())
  const tokens = channels.split(/\s+/)
  if (more.length > 0 || !channels || tokens.length !== 3 || alpha === "") return undefined
  const values = tokens.map((token) => parsePercentageOrNumber(token, whole))
  const opacity = alpha === undefined ? 1 : parsePercentageOrNumber(alpha, 1)
  if (opacity === undefined || values.includes(undefined)) return undefined
  const written = values.map((value) => Math.round(value! * 255)).join(", ")
  return opacity === 1 ? `rgb(${written})` : `rgba(${written}, ${Number(opacity.toFixed(4))})`
}

/** As a part of the whole, from 0 to 1. */
function parsePercentageOrNumber(token: string, whole: number): number | undefined {
  if (token.toLowerCase() === "none") return 0
  if (!number.test(token)) return undefined
  const value = token.endsWith("%") ? Number(token.slice(0, -1)) / 100 : Number(token) / whole
  return Number.isFinite(value) ? Math.min(1, Math.max(0, value)) : undefined
}
