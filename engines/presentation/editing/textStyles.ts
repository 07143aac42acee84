/*
 * Edits the default look of texts, level by level, rather than the look of single runs. A change
 * goes either to one of a master's deck-wide styles or to the lstStyle of one shape; both are
 * lists of the same nine levels, so updateTextStyle picks the list and treats it alike from there.
 * Elements on the way that don't exist yet are put in at the place that the schema orders.
 */
import {
  type ChildOrder,
  drawingName,
  type EditableElement,
  ensureChildInOrder,
  siblingName
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { locateDrawing } from "../writing/locate.ts"
import { type RunPatch, writeTextProperties } from "../writing/writeRunProperties.ts"
import { changePart } from "./changeDeck.ts"
import { ALIGNS, IN_PARAGRAPH_PROPERTIES, type ParagraphFormat } from "./formatParagraphs.ts"

/** How texts look that say nothing else themselves. What is absent stays as it is. */
export interface TextStyleChange {
  /** A master, for one of the styles of its deck, or a placeholder, for its own. */
  readonly handle: SourceHandle
  readonly style?: "title" | "body" | "other"
  /** Of an outline, from 1 to 9. The first one when absent. */
  readonly level?: number
  readonly align?: ParagraphFormat["align"]
  readonly run?: RunPatch
}

/**
 * From lvl1pPr to lvl9pPr, so level 1 lies at index 0.
 */
const LEVELS = Array.from({ length: 9 }, (_, place) => `lvl${place + 1}pPr`)
const IN_TEXT_STYLE: ChildOrder = ["defPPr", ...LEVELS, "extLst"]

export function updateTextStyle(
  source: PptxSourceModel,
  { handle, style, level = 1, align, run }: TextStyleChange
): PptxSourceModel {
  // The lookup is the range check as well: 0, 10 and 1.5 all hit no entry and end in the error.
  const name = LEVELS[level - 1]
  if (!name) throw new Error("level must be an integer from 1 to 9")
  return changePart(source, handle.partPath, (root) => {
    // With a style, only the part of the handle counts. Without one, the handle must lead to a
    // drawing in that part.
    const list = style ? masterStyle(root, style) : ownStyle(locateDrawing(root, handle))
    // Levels are DrawingML, but the list around them can be PresentationML, as titleStyle is, so
    // its prefix may not fit them.
    const paragraph = ensureChildInOrder(list, drawingName(list, name), IN_TEXT_STYLE)
    if (align !== undefined) paragraph.set("algn", ALIGNS[align])
    // Leaves before defRPr is made, so a change of alignment alone adds no empty element.
    if (!run) return
    const defaults = siblingName(paragraph, "defRPr")
    writeTextProperties(ensureChildInOrder(paragraph, defaults, IN_PARAGRAPH_PROPERTIES), run)
  })
}

const IN_MASTER: ChildOrder = ["hf", "txStyles", "extLst"]
const IN_MASTER_STYLES: ChildOrder = ["titleStyle", "bodyStyle", "otherStyle", "extLst"]

function masterStyle(
  root: EditableElement,
  style: NonNullable<TextStyleChange["style"]>
): EditableElement {
  // Slides and layouts have no txStyles, so a style is refused for them before anything is added.
  if (root.local !== "sldMaster") throw new Error("only a master has styles for its deck")
  const styles = ensureChildInOrder(root, siblingName(root, "txStyles"), IN_MASTER)
  return ensureChildInOrder(styles, siblingName(root, `${style}Style`), IN_MASTER_STYLES)
}

const IN_TEXT_BODY: ChildOrder = ["bodyPr", "lstStyle", "p"]

function ownStyle(drawing: EditableElement): EditableElement {
  const textBody = drawing.child("txBody")
  if (!textBody) throw new Error("the shape has no text")
  return ensureChildInOrder(textBody, drawingName(textBody, "lstStyle"), IN_TEXT_BODY)
}
