export interface CssFont {
  readonly style: string
  readonly weight: string
  /** In pixels. */
  readonly size: number
  /** As the shorthand has it: names in quotes, separated by commas. */
  readonly family: string
}

const words = /^((?:(?:italic|oblique|normal|bold|bolder|lighter|small-caps|\d{3})\s+)*)/i

/** Reads the font shorthand of a surface. One that does not fit counts as 10 pixels of "sans-serif". */
export function parseFont(font: string): CssFont {
  const before = words.exec(font)?.[1] ?? ""
  const rest = /^(\d*\.?\d+)px\s+(.+)$/is.exec(font.slice(before.length))
  if (!rest) return { style: "", weight: "", size: 10, family: "sans-serif" }
  return {
    style: /italic|oblique/i.exec(before)?.[0] ?? "",
    weight: /bolder|bold|lighter|\d{3}/i.exec(before)?.[0] ?? "",
    size: Number(rest[1]),
    family: rest[2]!.trim()
  }
}

const generic = new Set(["sans-serif", "serif", "monospace", "cursive", "fantasy", "system-ui"])

/** A face name from a picture, which may hold anything, as one quoted family name. */
export function cssFamily(face: string): string {
  const name = face.replaceAll(/[\p{Cc}\p{Cs}"\\]/gu, "").trim()
  if (!name) return "sans-serif"
  return generic.has(name.toLowerCase()) ? name.toLowerCase() : `"${name}"`
}
