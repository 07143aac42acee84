/*
 * Reads one paragraph with its runs, layout and bullet, filling in what it doesn't say from the
 * matching level of the list style. Run styles are laid over each other: level, paragraph, then
 * run. All text is reported to the context as it is met, so that the context can stop an oversized
 * box by throwing. The bullet is returned beside the paragraph, not yet as text, since its number
 * isn't known here.
 */
import {
  childrenInOrder,
  emuAttr,
  getAttr,
  getChild,
  getChildText,
  getNamespacedAttr,
  isTrue,
  localName,
  type ChildInOrder,
  type XmlNode
} from "../../office-files/index.ts"
import { emuToPixels } from "../base/emuToPixels.ts"
import type { DrawingColors } from "../colours/drawingMlFillColor.ts"
import { readTextBoxBullet, type TextBoxBullet } from "./readTextBoxBullet.ts"
import { readTextBoxRunStyle } from "./readTextBoxRunStyle.ts"
import type { TextBoxParagraph, TextBoxRun } from "./SpreadsheetTextBox.ts"

export interface TextBoxContext extends DrawingColors {
  /** Where a link leads. Nothing for one that stays in the file. */
  findLink(id: string): string | undefined
  /** Gets all that is said, piece by piece, and throws when it is too much. */
  takeText(text: string): void
}

export interface ReadTextBoxParagraph {
  readonly bullet: TextBoxBullet | undefined
  /** From 0. */
  readonly level: number
  readonly paragraph: Omit<TextBoxParagraph, "bullet">
}

/**
 * Levels run from 0 to 8, and the list style names them from 1 to 9.
 */
const MAX_LEVEL = 8
const ALIGNMENTS: ReadonlyMap<string, TextBoxParagraph["alignment"]> = new Map([
  ["l", "left"],
  ["ctr", "center"],
  ["r", "right"],
  ["just", "justify"],
  ["justLow", "justify"],
  ["dist", "justify"],
  ["thaiDist", "justify"]
])

export function readTextBoxParagraph(
  { node, ordered }: Omit<ChildInOrder, "name">,
  listStyle: XmlNode | undefined,
  context: TextBoxContext
): ReadTextBoxParagraph {
  // Reports the paragraph even when it has no runs, so a context can notice empty ones too.
  context.takeText("")
  const own = getChild(node, "pPr")
  // A level that is missing or no number becomes 0; 12 becomes 8.
  const level = Math.max(0, Math.min(Math.trunc(Number(getAttr(own, "lvl") ?? 0)) || 0, MAX_LEVEL))
  const ofLevel = getChild(listStyle, `lvl${level + 1}pPr`)
  // Chosen for each attribute by itself: a paragraph that sets only its margin still takes its
  // alignment from the level.
  const sourceOf = (name: string) => (getAttr(own, name) === undefined ? ofLevel : own)
  // The later spread wins, but only for members that it names.
  const baseStyle = {
    ...readTextBoxRunStyle(getChild(ofLevel, "defRPr"), context),
    ...readTextBoxRunStyle(getChild(own, "defRPr"), context)
  }
  // Children other than runs, fields and breaks give no run and report no text. A break becomes a
  // run of its own with the style of the paragraph.
  const runs = childrenInOrder(node, ordered).flatMap((child): readonly TextBoxRun[] => {
    const kind = localName(child.name)
    if (kind === "br") {
      context.takeText("\n")
      return [{ style: baseStyle, text: "\n" }]
    }
    if (kind !== "r" && kind !== "fld") return []
    const text = getChildText(child.node, "t") ?? ""
    context.takeText(text)
    const properties = getChild(child.node, "rPr")
    const linkId = getNamespacedAttr(getChild(properties, "hlinkClick"), "id")
    // Stays out of the run when there is no id or the context finds no address for it.
    const link = linkId && context.findLink(linkId)
    const style = { ...baseStyle, ...readTextBoxRunStyle(properties, context) }
    return [{ style, text, ...(link && { link }) }]
  })
  // "??" goes to the level only when the paragraph says nothing of bullets; a bullet of kind
  // "none" stops there.
  return {
    bullet: readTextBoxBullet(own) ?? readTextBoxBullet(ofLevel),
    level,
    paragraph: {
      alignment: ALIGNMENTS.get(getAttr(sourceOf("algn"), "algn") ?? "") ?? "start",
      direction: isTrue(getAttr(sourceOf("rtl"), "rtl")) ? "rtl" : "ltr",
      indent: {
        firstLinePixels: emuToPixels(emuAttr(sourceOf("indent"), "indent") ?? 0),
        marginPixels: Math.max(0, emuToPixels(emuAttr(sourceOf("marL"), "marL") ?? 0))
      },
      runs
    }
  }
}
