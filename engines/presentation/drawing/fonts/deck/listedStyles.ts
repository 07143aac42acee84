/** One style of a font that the deck brings along. */
export interface EmbeddedFontStyle {
  readonly typeface: string
  /** What the name of the face has after the typeface. */
  readonly suffix: string
  /** Of the relationship to the part with the font. */
  readonly id: string
}

const LIST_START = /<(?:[\w.-]+:)?embeddedFontLst(?:\s[^<>]*)?>/
const LIST_END = /<\/(?:[\w.-]+:)?embeddedFontLst\s*>/
const LIST_TAG = /<(?:[\w.-]+:)?(\w+)((?:\s+[\w.:-]+\s*=\s*(?:"[^"<]*"|'[^'<]*'))*)\s*\/?>/g
const TYPEFACE = /\stypeface\s*=\s*(?:"([^"]*)"|'([^']*)')/
const RELATIONSHIP_ID = /\s[\w.-]+:id\s*=\s*(?:"([^"]*)"|'([^']*)')/
const STYLE_SUFFIXES = new Map([
  ["regular", ""],
  ["bold", " Bold"],
  ["italic", " Italic"],
  ["boldItalic", " Bold Italic"]
])
const ENTITIES = new Map([
  ["&lt;", "<"],
  ["&gt;", ">"],
  ["&quot;", '"'],
  ["&apos;", "'"],
  ["&amp;", "&"]
])

/** The list stands in the presentation part, of which nothing else is read here. */
export function listedStyles(presentationXml: string): readonly EmbeddedFontStyle[] {
  const start = LIST_START.exec(presentationXml)
  if (!start) return []
  const rest = presentationXml.slice(start.index + start[0].length)
  const end = LIST_END.exec(rest)
  if (!end) return []
  const styles: EmbeddedFontStyle[] = []
  let typeface: string | undefined
  for (const [, element, attributes = ""] of rest.slice(0, end.index).matchAll(LIST_TAG)) {
    if (element === "font") {
      typeface = attributeOf(TYPEFACE, attributes)
      continue
    }
    const id = attributeOf(RELATIONSHIP_ID, attributes)
    if (typeface && id) {
      styles.push({ typeface, suffix: STYLE_SUFFIXES.get(element!) ?? "", id })
    }
  }
  return styles
}

function attributeOf(pattern: RegExp, attributes: string): string | undefined {
  const found = pattern.exec(attributes)
  return (found?.[1] ?? found?.[2])?.replaceAll(
    /&\w+;/g,
    (entity) => ENTITIES.get(entity) ?? entity
  )
}
