/*
 * Finds the lists of a styles part and adds records to them by splicing text, so that everything
 * else in the XML stays as it was. Appending scans the given string afresh, then takes one of
 * three ways: into an existing list, into a new list placed among its siblings, or into a root
 * that was self-closing. A part without a root or with a repeated list is refused.
 */
import {
  applyXmlReplacements,
  type ScannedElement,
  scanElements,
  setXmlTagAttributes,
  XlsxRefusalError
} from "../../office-files/index.ts"
import {
  CHILD_ORDERS,
  closeStartOf,
  openSelfClosing,
  type StylesNaming
} from "./styleComponents.ts"

export type StyleSection = "numFmts" | "fonts" | "fills" | "borders" | "cellXfs"

const RECORD_NAMES: Readonly<Record<StyleSection, string>> = {
  numFmts: "numFmt",
  fonts: "font",
  fills: "fill",
  borders: "border",
  cellXfs: "xf"
}

/** The list, of which there may be one. */
export function findStyleSection(
  root: ScannedElement | undefined,
  name: StyleSection
): ScannedElement | undefined {
  const [section, ...others] = root?.children.filter(({ local }) => local === name) ?? []
  if (others.length > 0) {
    throw new XlsxRefusalError(
      "unsupported_source",
      `XLSX styles part repeats its ${name} section; style edits are unsupported.`
    )
  }
  return section
}

export const recordsOf = (
  section: ScannedElement | undefined,
  name: StyleSection
): readonly ScannedElement[] =>
  section?.children.filter(({ local }) => local === RECORD_NAMES[name]) ?? []

/** Puts records at the end of a list, which the part gets if it lacks it. */
export function appendStyleSectionRecords(
  xml: string,
  name: StyleSection,
  records: readonly string[],
  { prefix }: StylesNaming
): string {
  // Nothing to add also means that a missing list isn't created empty.
  if (records.length === 0) return xml
  const root = scanElements(xml).find(({ local }) => local === "styleSheet")
  if (!root) throw new XlsxRefusalError("unsupported_source", "Source style is missing styleSheet.")
  const section = findStyleSection(root, name)
  const inner = records.join("")
  if (section) {
    // Counted from the records themselves, not from the old attribute: 3 found and 2 new give 5,
    // whatever the file claimed.
    const count = recordsOf(section, name).length + records.length
    const startTag = xml.slice(section.start, section.startTagEnd + 1)
    const counted = setXmlTagAttributes(startTag, { count })
    // A self-closing list has no end tag to insert before, so it is opened up and replaced whole.
    if (closeStartOf(xml, section) === section.end) {
      // Scanned again because the section's positions belong to the full XML, while this tag
      // starts at 0.
      const [whole] = scanElements(counted)
      const replaced = openSelfClosing(counted, whole!, inner)
      return applyXmlReplacements(xml, [{ start: section.start, end: section.end, xml: replaced }])
    }
    const end = closeStartOf(xml, section)
    // Both positions refer to the unchanged XML, so the two replacements go in together.
    return applyXmlReplacements(xml, [
      { start: section.start, end: section.startTagEnd + 1, xml: counted },
      { start: end, end, xml: inner }
    ])
  }
  const order: readonly string[] = CHILD_ORDERS.styleSheet
  // The schema fixes the order of the lists: missing fills go before borders, not at the end. An
  // element that the order doesn't know has index -1 and is never picked.
  const next = root.children.find(({ local }) => order.indexOf(local) > order.indexOf(name))
  const created = `<${prefix}${name} count="${records.length}">${inner}</${prefix}${name}>`
  const isEmpty = closeStartOf(xml, root) === root.end
  if (isEmpty) {
    const opened = openSelfClosing(xml, root, created)
    return applyXmlReplacements(xml, [{ start: root.start, end: root.end, xml: opened }])
  }
  // With no later sibling, the new list goes just before the root's end tag.
  const at = next?.start ?? closeStartOf(xml, root)
  return applyXmlReplacements(xml, [{ start: at, end: at, xml: created }])
}
