/** The drawing with its fonts under names of its own: those of two decks on one page may be called the same. */
export function scopeFontFamilies(svg: string, scope: string): string {
  const declared = new Set(
    Array.from(svg.matchAll(FONT_FACE), ([, , families]) => familyKey(families!))
  )
  if (declared.size === 0) return svg
  const renamed = new Map<string, string>()
  const rename = (families: string): string => {
    const known = renamed.get(families)
    if (known !== undefined) return known
    const scoped = families.split(",").map((family) => {
      const key = familyKey(family)
      return declared.has(key) ? `'presentation-${scope}-${key}'` : family
    })
    renamed.set(families, scoped.join(","))
    return scoped.join(",")
  }
  return svg
    .replaceAll(FONT_FACE, (_, start: string, families: string) => start + rename(families))
    .replaceAll(FAMILY_ATTRIBUTE, (_, families: string) => ` font-family="${rename(families)}"`)
}

const familyKey = (family: string): string => family.replaceAll(/["']/g, "").trim().toLowerCase()

const FONT_FACE = /(@font-face\s*\{\s*font-family:)([^;}]*)/g
const FAMILY_ATTRIBUTE = / font-family="([^"]*)"/g
