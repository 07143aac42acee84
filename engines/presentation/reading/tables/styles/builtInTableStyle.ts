/*
 * Turns a table style id into a parsed built-in style. The markup comes from the base styles,
 * either as it stands or with one scheme colour swapped as a variant asks. Parsed styles stay in a
 * module-wide map under the id as given, so callers must normalise an id before they ask. An
 * unknown id gives undefined and is not remembered.
 */
import { getChild, parseXmlTrees } from "../../../../office-files/index.ts"
import { createSidecarIdFactory } from "../../origin/rawSidecars.ts"
import { BASE_TABLE_STYLES } from "./baseTableStyles.ts"
import { parseTableStyle } from "./parseTableStyle.ts"
import type { TableStyle } from "./TableStyle.ts"
import { TABLE_STYLE_VARIANTS, type TableStyleVariant } from "./tableStyleVariants.ts"

export const DEFAULT_TABLE_STYLES_PART = "ppt/tableStyles.xml"

const styles = new Map<string, TableStyle>()

/** A style that PowerPoint knows by its id alone. */
export function builtInTableStyle(styleId: string): TableStyle | undefined {
  const known = styles.get(styleId)
  if (known) return known
  const xml = builtInTableStyleXml(styleId)
  if (xml === undefined) return undefined
  // The root is there because builtInTableStyleXml wraps whatever it returns in a tblStyle.
  const element = getChild(parseXmlTrees(xml).plain, "tblStyle")!
  const style = parseTableStyle(element, createSidecarIdFactory(DEFAULT_TABLE_STYLES_PART))
  styles.set(styleId, style)
  return style
}

export function builtInTableStyleXml(styleId: string): string | undefined {
  const variant = entryOf(TABLE_STYLE_VARIANTS, styleId)
  const content = variant
    ? entryOf(BASE_TABLE_STYLES, variant.base)?.replaceAll(TABLE_STYLE_PART, (part, name: string) =>
        recolorTableStylePart(part, name, variant)
      )
    : entryOf(BASE_TABLE_STYLES, styleId)
  return content === undefined ? undefined : `<a:tblStyle>${content}</a:tblStyle>`
}

/**
 * Own keys only: a plain lookup of "constructor" would find what every object inherits.
 */
function entryOf<Value>(record: Readonly<Record<string, Value>>, id: string): Value | undefined {
  return Object.hasOwn(record, id) ? record[id] : undefined
}

/**
 * Cuts the style into its parts, so that recolouring sees one at a time and the text style of a
 * later part can't hold back the colours of an earlier one. A part has to stand on one line, as
 * the dot matches no line break.
 */
const TABLE_STYLE_PART = /<a:(\w+)>.*?<\/a:\1>/g
/** Texts keep their colour: they must be read on the new one too. */
const RECOLORED_SCHEME_COLOR = /(?<=<a:schemeClr val=")\w+(?=")(?!.*<\/a:tcTxStyle>)/g
/**
 * Colours count only behind a closed top border, so the top line and what is written before it
 * stay. A part without a top border keeps all its colours.
 */
const RECOLORED_SCHEME_COLOR_BELOW_TOP_LINE = /(?<=<\/a:top>.*<a:schemeClr val=")\w+(?=")/g

/**
 * With `to` accent3 and `firstRowTo` accent4, `from` becomes accent4 in the first row and accent3
 * in the other parts.
 */
export function recolorTableStylePart(
  xml: string,
  partName: string,
  { from, to, firstRowTo }: TableStyleVariant
): string {
  const replacement = partName === "firstRow" ? (firstRowTo ?? to) : to
  // The line that sets off a row of totals stays where the header has a colour of its own.
  const keepsTopLine = partName === "lastRow" && firstRowTo !== undefined
  const pattern = keepsTopLine ? RECOLORED_SCHEME_COLOR_BELOW_TOP_LINE : RECOLORED_SCHEME_COLOR
  return xml.replaceAll(pattern, (color) => (color === from ? replacement : color))
}
