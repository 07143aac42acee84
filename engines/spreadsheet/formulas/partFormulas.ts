import {
  applyXmlReplacements,
  decodeReferences,
  escapeText,
  readAttribute,
  type ScannedElement,
  scanElements
} from "../../office-files/index.ts"

/**
 * Formulas that stand beside the cells, in the order of their part: those of a chart, what names stand for, or what rules
 * for the cells of a sheet read.
 */
export interface PartFormulas {
  readonly partPath: string
  readonly formulas: readonly string[]
}

export const listPartFormulas = (xml: string): readonly string[] =>
  findFormulas(xml, scanElements(xml)).map((element) => decodeReferences(textOf(xml, element)))

/** Gives the part with others in place of its own formulas. */
export function writePartFormulas(xml: string, formulas: readonly string[]): string {
  const replacements = findFormulas(xml, scanElements(xml)).flatMap((element, place) => {
    const text = textOf(xml, element)
    const formula = formulas[place]
    if (formula === undefined || formula === decodeReferences(text)) return []
    const start = element.startTagEnd + 1
    return [{ start, end: start + text.length, xml: escapeText(formula) }]
  })
  return applyXmlReplacements(xml, replacements)
}

const findFormulas = (
  xml: string,
  elements: readonly ScannedElement[]
): readonly ScannedElement[] =>
  elements.flatMap((element) => {
    if (element.local === "f") return element
    if (element.local !== "definedName") return findFormulas(xml, element.children)
    // It says again where a filter is, which stays in its place.
    return readAttribute(xml, element, "name")?.value === "_xlnm._FilterDatabase" ? [] : element
  })

/** Of an element that holds nothing else. */
const textOf = (xml: string, { startTagEnd, end }: ScannedElement): string =>
  xml.slice(startTagEnd + 1, Math.max(startTagEnd + 1, xml.lastIndexOf("</", end - 1)))
