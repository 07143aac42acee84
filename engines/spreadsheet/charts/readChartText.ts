/*
 * Finds the text of a series name or a title anywhere below the given element. A formula is kept
 * together with the text stored beside it; without one the text is literal, and without either
 * there is nothing. Rich text goes before a stored value.
 */
import {
  findInChildren,
  forEachChild,
  getChildArray,
  getChildText,
  hasChild,
  localName,
  textOf,
  type XmlNode
} from "../../office-files/index.ts"
import type { ChartText } from "./SpreadsheetChart.ts"

/** The name of a series, or a chart's title. */
export function readChartText(element: XmlNode | undefined): ChartText | undefined {
  const formula = findDescendantText(element, "f")
  const text = readRichText(findDescendant(element, "rich")) ?? findDescendantText(element, "v")
  if (formula !== undefined) return { kind: "formula", formula, text }
  return text === undefined ? undefined : { kind: "literal", text }
}

/** Paragraphs become lines. Nothing for a text without a letter. */
function readRichText(rich: XmlNode | undefined): string | undefined {
  // A paragraph without text still gives an empty line, so blank lines between others stay.
  const lines = getChildArray(rich, "p").map((paragraph) => {
    const runs: string[] = []
    forEachChild(paragraph, (_, run) => {
      const text = getChildText(run, "t")
      if (text !== undefined) runs.push(text)
    })
    return runs.join(hasChild(paragraph, "br") ? "\n" : "")
  })
  const text = lines.join("\n")
  return text.trim() === "" ? undefined : text
}

const findDescendantText = (node: XmlNode | undefined, name: string): string | undefined => {
  const found = findDescendant(node, name)
  return found === undefined ? undefined : textOf(found)
}

function findDescendant(node: XmlNode | undefined, name: string): XmlNode | undefined {
  // A matching child is taken as it is; only others are searched further down.
  return findInChildren(node, (childName, child) =>
    localName(childName) === name ? child : findDescendant(child, name)
  )
}
