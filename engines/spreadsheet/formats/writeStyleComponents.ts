/*
 * Writes edits of a cell's look into the XML of single style records: fonts, fills, borders and
 * the alignment of a cell format. Except for fills, which are built anew, each function starts
 * from the existing text and changes only what the edits name, so the rest of a record survives.
 * Children go through a map of names to XML, which setStyleComponentChildren puts in the order of
 * the format. Positions in a parsed component belong to the text it was parsed from, so a text
 * that has changed is parsed again before it is cut. New elements get the prefix of the styles
 * part.
 */
import {
  escapeXmlAttributeValue,
  setXmlTagAttributes,
  type XmlAttributeEdits
} from "../../office-files/index.ts"
import { type ExcelRgb, toArgb } from "../contents/toExcelColor.ts"
import type {
  AlignmentEdits,
  BorderEdits,
  BorderSide,
  CellFormatEdits,
  FontEdits
} from "./CellFormatEdits.ts"
import {
  CHILD_ORDERS,
  closeStartOf,
  parseStyleComponent,
  setStyleComponentChildren,
  type StyleComponent,
  type StylesNaming
} from "./styleComponents.ts"

export function writeFont(xml: string, edits: FontEdits, { prefix }: StylesNaming): string {
  // A name that isn't in here keeps its child as it is. A name with the empty text loses it.
  const changes = new Map<string, string>()
  // False takes the element out instead of writing one that says no.
  const flag = (name: string, value: boolean | undefined): void => {
    if (value !== undefined) changes.set(name, value ? `<${prefix}${name}/>` : "")
  }
  const set = (name: string, value: string | number | null | undefined): void => {
    if (value === undefined) return
    changes.set(
      name,
      value === null ? "" : `<${prefix}${name} val="${escapeXmlAttributeValue(value)}"/>`
    )
  }
  flag("b", edits.bold)
  flag("i", edits.italic)
  flag("strike", edits.strike)
  // The plain element already means a single line, so it needs no `val`. Null and undefined go on
  // to `set`, which removes the line or leaves it.
  if (edits.underline === "single") flag("u", true)
  else set("u", edits.underline)
  set("vertAlign", edits.vertAlign)
  set("sz", edits.size)
  if (edits.color !== undefined) {
    changes.set("color", edits.color ? writeColor("color", edits.color, prefix) : "")
  }
  if (edits.name !== undefined) {
    set("name", edits.name)
    // They would choose another font than the name does.
    for (const name of ["family", "charset", "scheme"]) changes.set(name, "")
  }
  return setStyleComponentChildren(parseStyleComponent(xml, "font"), changes, CHILD_ORDERS.font)
}

const writeColor = (name: string, color: ExcelRgb, prefix: string): string =>
  `<${prefix}${name} rgb="${toArgb(color)}"/>`

export function writeFill(
  background: NonNullable<CellFormatEdits["background"]> | null,
  { prefix }: StylesNaming
): string {
  const pattern = background
    ? `<${prefix}patternFill patternType="solid">${writeColor("fgColor", background, prefix)}<${prefix}bgColor indexed="64"/></${prefix}patternFill>`
    : `<${prefix}patternFill patternType="none"/>`
  return `<${prefix}fill>${pattern}</${prefix}fill>`
}

/**
 * A side without a line becomes an empty element. The empty text would take the side out of the
 * record altogether.
 */
const writeSide = (name: string, side: BorderSide | null, prefix: string): string =>
  side
    ? `<${prefix}${name} style="${side.style}">${writeColor("color", side.color, prefix)}</${prefix}${name}>`
    : `<${prefix}${name}/>`

/** Sides that don't change keep their text. */
export function writeBorderComponent(
  component: StyleComponent,
  { borderDiagonal, ...edges }: BorderEdits,
  { prefix }: StylesNaming
): string {
  const changes = new Map<string, string>()
  // The same name must serve as key and as tag. Writing "left" into a border that has "start"
  // would leave it with both.
  for (const [name, side] of Object.entries(edges)) {
    changes.set(
      existingSide(component, name),
      writeSide(existingSide(component, name), side, prefix)
    )
  }
  if (borderDiagonal !== undefined) {
    changes.set("diagonal", writeSide("diagonal", borderDiagonal, prefix))
  }
  const written = setStyleComponentChildren(component, changes, CHILD_ORDERS.border)
  // The directions are attributes of the border itself, so they are touched only when the diagonal
  // is.
  if (borderDiagonal === undefined) return written
  // Works on the text that already has its new children, which is why it is parsed once more in
  // there.
  return changeStartTag(written, "border", {
    diagonalUp: borderDiagonal?.up ? 1 : null,
    diagonalDown: borderDiagonal?.down ? 1 : null
  })
}

/** Strict files say "start" and "end" for two of them. */
function existingSide({ root }: StyleComponent, name: string): string {
  // Undefined for the other sides, which have one name in both kinds of files.
  const strict = { left: "start", right: "end" }[name]
  return strict !== undefined && root.children.some(({ local }) => local === strict) ? strict : name
}

export function changeStartTag(xml: string, name: string, edits: XmlAttributeEdits): string {
  const { root } = parseStyleComponent(xml, name)
  // `startTagEnd` is the place of the ">", and the slice has to include it.
  const end = root.startTagEnd + 1
  return (
    xml.slice(0, root.start) +
    setXmlTagAttributes(xml.slice(root.start, end), edits) +
    xml.slice(end)
  )
}

/** Of the record for a cell's format. */
export function writeAlignment(
  { root, xml }: StyleComponent,
  edits: AlignmentEdits,
  { prefix }: StylesNaming
): string {
  // True becomes 1, and false becomes null just as a removed value does. Numbers and words stay as
  // they are.
  const attributes = Object.fromEntries(
    Object.entries(edits).map(([name, value]) => [
      name,
      value === true ? 1 : value === false || value === null ? null : (value as string | number)
    ])
  )
  const existing = root.children.find(({ local }) => local === "alignment")
  const startTag = existing
    ? setXmlTagAttributes(xml.slice(existing.start, existing.startTagEnd + 1), attributes)
    : setXmlTagAttributes(`<${prefix}alignment/>`, attributes)
  // An attribute can't be written without "=", so its absence means that the tag says nothing any
  // more.
  const hasAttributes = /=/.test(startTag)
  if (!existing) {
    // Nothing was there and nothing is to be said, so the record stays the same text.
    if (!hasAttributes) return xml
    return setStyleComponentChildren(
      { root, xml },
      new Map([["alignment", startTag]]),
      CHILD_ORDERS.xf
    )
  }
  // Empty for an alignment with one tag, because closeStartOf then gives the element's end.
  const inner = xml.slice(existing.startTagEnd + 1, closeStartOf(xml, existing)).trim()
  if (hasAttributes || inner !== "") {
    // Only the start tag is exchanged. Whatever follows it, content and end tag, stays.
    return xml.slice(0, existing.start) + startTag + xml.slice(existing.startTagEnd + 1)
  }
  const without = xml.slice(0, existing.start) + xml.slice(existing.end)
  // The cut has moved the end tag, so the old positions of the root no longer fit.
  const component = parseStyleComponent(without, "xf")
  const rest = without.slice(component.root.startTagEnd + 1, closeStartOf(without, component.root))
  if (rest.trim() !== "") return without
  // A record that held only the alignment goes back to one tag: `<xf numFmtId="0"></xf>` becomes
  // `<xf numFmtId="0"/>`.
  return `${without.slice(component.root.start, component.root.startTagEnd).trimEnd()}/>`
}
