/** The rules of fonts that drawings have brought, each once, in the order in which they came. */
export interface InstalledFaces {
  readonly css: string
  /** The rules' identities. */
  readonly installed: readonly string[]
}

/** What a page can load. */
export interface FontFaceSource {
  readonly family: string
  /** As the rule has it. */
  readonly source: string
  readonly descriptors: { readonly style: string; readonly weight: string }
}

const FONT_FACE = /@font-face\s*\{[^}]*\}/g
const UNICODE_RANGE_DESCRIPTOR = /unicode-range\s*:/
const FONT_FAMILY_DESCRIPTOR = /font-family\s*:\s*([^;}]+)/
const FONT_SRC_DESCRIPTOR = /src\s*:\s*(url\([^)]*\)[^;}]*|[^;}]+)/
const FONT_STYLE_DESCRIPTOR = /font-style\s*:\s*([^;}]+)/
const FONT_WEIGHT_DESCRIPTOR = /font-weight\s*:\s*([^;}]+)/
const DRAWN_TEXT_PATTERN = /<text\b([^>]*)>/g
const XML_ENTITIES: Readonly<Record<string, string>> = {
  amp: "&",
  lt: "<",
  gt: ">",
  quot: '"',
  apos: "'"
}

export const matchFontFaces = (text: string): readonly string[] => text.match(FONT_FACE) ?? []

/** Long rules are told apart by their length, and by where their bytes differ first and last. */
export const fontFaceIdentity = (rule: string): string =>
  rule.length <= 400 ? rule : `${rule.slice(0, 200)}${rule.length}${rule.slice(-200)}`

/** The same record when the drawing brings nothing new. */
export function addMissingFontFaces(faces: InstalledFaces, svg: string): InstalledFaces {
  const known = new Set(faces.installed)
  const added = new Map(
    matchFontFaces(svg)
      .map((rule) => [fontFaceIdentity(rule), rule] as const)
      .filter(([identity]) => !known.has(identity))
  )
  if (added.size === 0) return faces
  return {
    css: [...(faces.css === "" ? [] : [faces.css]), ...added.values()].join("\n"),
    installed: [...faces.installed, ...added.keys()]
  }
}

const valueOf = (rule: string, descriptor: RegExp): string =>
  descriptor.exec(rule)?.[1]?.trim() ?? ""

export const readFontFaceSources = (css: string): readonly FontFaceSource[] =>
  matchFontFaces(css).flatMap((rule) => {
    const family = valueOf(rule, FONT_FAMILY_DESCRIPTOR)
    const source = valueOf(rule, FONT_SRC_DESCRIPTOR)
    if (family === "" || source === "") return []
    const style = valueOf(rule, FONT_STYLE_DESCRIPTOR) || "normal"
    const weight = valueOf(rule, FONT_WEIGHT_DESCRIPTOR) || "normal"
    return [{ family, source, descriptors: { style, weight } }]
  })

/** For these characters alone, unless it is for certain ones already. */
export function fontFaceWithUnicodeRange(rule: string, points: readonly number[]): string {
  const end = rule.lastIndexOf("}")
  if (points.length === 0 || UNICODE_RANGE_DESCRIPTOR.test(rule) || end === -1) return rule
  const body = rule.slice(0, end).trimEnd()
  return `${body}${body.endsWith(";") ? "" : ";"}unicode-range:${unicodeRangeOf(points)};}`
}

/** Of ascending code points. */
export function unicodeRangeOf(points: readonly number[]): string {
  const ranges: { first: number; last: number }[] = []
  for (const point of points) {
    const range = ranges.at(-1)
    if (range && point === range.last + 1) range.last = point
    else ranges.push({ first: point, last: point })
  }
  return ranges.map(intervalOf).join(",")
}

const intervalOf = ({ first, last }: { readonly first: number; readonly last: number }): string => {
  const start = `U+${first.toString(16).toUpperCase()}`
  return first === last ? start : `${start}-${last.toString(16).toUpperCase()}`
}

/** The characters behind references. What is none stays as it is written. */
export const decodeXmlText = (text: string): string =>
  text.replaceAll(/&(?:#x([\da-f]+)|#(\d+)|([a-z]+));/gi, (whole, hex, decimal, name) => {
    if (name) return XML_ENTITIES[(name as string).toLowerCase()] ?? whole
    const point = hex ? Number.parseInt(hex as string, 16) : Number(decimal)
    return point <= 0x10_ff_ff ? String.fromCodePoint(point) : "\u{FFFD}"
  })

/** A family in one style and weight. */
export interface DrawnFont {
  readonly family: string
  readonly style: string
  readonly weight: string
}

/** Of the fonts that a drawing brings, those that its text is drawn in, each once. */
export function readDrawnFonts(svg: string): readonly DrawnFont[] {
  const declared = new Set(readFontFaceSources(svg).map(({ family }) => withoutQuotes(family)))
  const fonts = new Map<string, DrawnFont>()
  for (const [, attributes = ""] of svg.matchAll(DRAWN_TEXT_PATTERN)) {
    const family = withoutQuotes(attributeOf(attributes, "font-family").split(",")[0]!)
    if (!declared.has(family)) continue
    const style = attributeOf(attributes, "font-style")
    const weight = attributeOf(attributes, "font-weight")
    fonts.set(JSON.stringify([family, style, weight]), { family, style, weight })
  }
  return [...fonts.values()]
}

const withoutQuotes = (family: string): string =>
  decodeXmlText(family).replaceAll(/["']/g, "").trim()

const attributeOf = (attributes: string, name: string): string =>
  new RegExp(` ${name}="([^"]*)"`).exec(attributes)?.[1] ?? ""
