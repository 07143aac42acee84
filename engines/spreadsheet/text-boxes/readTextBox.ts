/*
 * Turns one shape of a drawing into the content of a text box. The marker decides first whether
 * the shape is one at all; then each paragraph is read by itself, and bullets are numbered last,
 * because a number depends on the paragraphs before it.
 */
import {
  type ChildInOrder,
  childrenInOrder,
  getAttr,
  getChild,
  localName,
  orderedChildChildren,
  XlsxRefusalError
} from "../../office-files/index.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import { numberTextBoxParagraphs } from "./numberTextBoxParagraphs.ts"
import { readTextBoxParagraph, type TextBoxContext } from "./readTextBoxParagraph.ts"
import { readTextBoxStyle } from "./readTextBoxStyle.ts"
import type { TextBoxContent } from "./SpreadsheetTextBox.ts"

/** Nothing for a shape that is no text box. */
export function readTextBox(
  { node, ordered }: Omit<ChildInOrder, "name">,
  context: TextBoxContext
): TextBoxContent | undefined {
  const marker = getAttr(getChild(getChild(node, "nvSpPr"), "cNvSpPr"), "txBox")
  if (marker === undefined) return undefined
  const isTextBox = parseXmlBoolean(marker)
  // A marker that can't be read is refused rather than taken for false, so that the box doesn't
  // vanish unnoticed.
  if (isTextBox === undefined) {
    throw new XlsxRefusalError("malformed_source", `Text box marker is no boolean: ${marker}.`)
  }
  if (!isTextBox) return undefined
  const text = getChild(node, "txBody")
  // Order matters here, so the paragraphs come from the ordered children.
  const paragraphs = childrenInOrder(text, orderedChildChildren(ordered, "txBody"))
    .filter(({ name }) => localName(name) === "p")
    .map((paragraph) => readTextBoxParagraph(paragraph, getChild(text, "lstStyle"), context))
  return {
    style: readTextBoxStyle(getChild(node, "spPr"), getChild(text, "bodyPr"), context),
    paragraphs: numberTextBoxParagraphs(paragraphs)
  }
}
