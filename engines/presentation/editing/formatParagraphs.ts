/*
 * Changes alignment, direction, bullets and text properties of many paragraphs in the XML of one
 * part. The paragraphs are located together, then each is changed in turn, and only what the
 * format names is written. New elements are put in by the order lists, because DrawingML fixes the
 * sequence of children in a paragraph and in its properties.
 */
import {
  type ChildOrder,
  EditableElement,
  ensureChildInOrder,
  insertChildByOrder,
  siblingName
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { isRunElement, locateParagraphs } from "../writing/locate.ts"
import {
  type RunPatch,
  writeRunProperties,
  writeTextProperties
} from "../writing/writeRunProperties.ts"
import { changePart } from "./changeDeck.ts"

/** What is absent stays as it is. */
export interface ParagraphFormat {
  readonly align?: keyof typeof ALIGNS
  readonly rightToLeft?: boolean
  readonly bullet?: BulletChange
  /** Of all its texts, and of what is typed behind them. */
  readonly run?: RunPatch
}

/** A sign, or none, with the place of the lines in EMU; "inherited" takes away what the paragraph says itself. */
export type BulletChange =
  | "inherited"
  | { readonly char: string | null; readonly marginLeft: number; readonly indent: number }

export interface FormattedParagraph extends ParagraphFormat {
  readonly handle: SourceHandle
}

/** All at once: a table may have thousands of them. */
export function formatParagraphs(
  source: PptxSourceModel,
  paragraphs: readonly FormattedParagraph[]
): PptxSourceModel {
  const partPath = paragraphs[0]?.handle.partPath
  if (partPath === undefined) return source
  // The whole list is applied to the root of a single part, so handles from two slides can't be
  // mixed.
  if (paragraphs.some(({ handle }) => handle.partPath !== partPath)) {
    throw new Error("paragraphs must stand in one part")
  }
  return changePart(source, partPath, (root) => {
    const handles = paragraphs.map(({ handle }) => handle)
    // The format is found by place, so the located paragraphs have to match the handles one to one
    // and in order.
    for (const [place, paragraph] of locateParagraphs(root, handles).entries()) {
      formatParagraph(paragraph, paragraphs[place]!)
    }
  })
}

export const ALIGNS = { left: "l", center: "ctr", right: "r", justify: "just" } as const

const IN_PARAGRAPH: ChildOrder = ["pPr", "r", "br", "fld", "endParaRPr"]
const BULLET_LOOK = [
  "buClrTx",
  "buClr",
  "buSzTx",
  "buSzPct",
  "buSzPts",
  "buFontTx",
  "buFont"
] as const
const BULLET_KIND = ["buNone", "buAutoNum", "buChar", "buBlip"] as const
/**
 * A child missing from this list has no known place, so whatever is inserted into pPr has to be
 * named here.
 */
export const IN_PARAGRAPH_PROPERTIES: ChildOrder = [
  "lnSpc",
  "spcBef",
  "spcAft",
  ...BULLET_LOOK,
  ...BULLET_KIND,
  "tabLst",
  "defRPr",
  "extLst"
]

function formatParagraph(
  paragraph: EditableElement,
  { align, rightToLeft, bullet, run: patch }: ParagraphFormat
): void {
  // The properties are asked for only when there is something to set, so a format with nothing but
  // a run patch adds no pPr.
  if (align !== undefined) propertiesOf(paragraph).set("algn", ALIGNS[align])
  if (rightToLeft !== undefined) propertiesOf(paragraph).set("rtl", rightToLeft ? "1" : "0")
  if (bullet) writeBullet(propertiesOf(paragraph), bullet)
  if (!patch) return
  const runs = paragraph.elements.filter(isRunElement)
  for (const run of runs) writeRunProperties(run, patch)
  // An empty paragraph has no run to carry the format, so endParaRPr is created to hold it for
  // what is typed later. Where there are runs, it is changed only if it exists.
  const end =
    runs.length === 0
      ? ensureChildInOrder(paragraph, siblingName(paragraph, "endParaRPr"), IN_PARAGRAPH)
      : paragraph.child("endParaRPr")
  if (end) writeTextProperties(end, patch)
}

function propertiesOf(paragraph: EditableElement): EditableElement {
  const known = paragraph.child("pPr")
  if (known) return known
  const properties = EditableElement.create(siblingName(paragraph, "pPr"))
  // pPr has to be the first child; in an empty paragraph there is no element to go before, and it
  // is simply added.
  paragraph.insert(properties, paragraph.elements[0])
  return properties
}

const FURTHEST_INDENT = 51_206_400

function writeBullet(properties: EditableElement, bullet: BulletChange): void {
  const isOwn = bullet !== "inherited"
  // The range is negated as a whole so that NaN fails too. 0 and the limit itself are allowed.
  if (isOwn && !(bullet.marginLeft >= 0 && bullet.marginLeft <= FURTHEST_INDENT)) {
    throw new Error(`marginLeft must be from 0 to ${FURTHEST_INDENT} EMU`)
  }
  // An indent may be negative, for a first line that hangs out: marginLeft 342900 with indent
  // -342900 puts the sign at the edge.
  if (isOwn && !(Math.abs(bullet.indent) <= FURTHEST_INDENT)) {
    throw new Error(`indent must be at most ${FURTHEST_INDENT} EMU`)
  }
  if (isOwn && bullet.char === "") throw new Error("bullet.char must be a non-empty string")
  properties.set("marL", isOwn ? `${Math.round(bullet.marginLeft)}` : undefined)
  properties.set("indent", isOwn ? `${Math.round(bullet.indent)}` : undefined)
  // Old colour, size and font go along with the old sign, so a new bullet never mixes with the
  // look of the one before.
  const bulletNames: ReadonlySet<string> = new Set([...BULLET_LOOK, ...BULLET_KIND])
  for (const element of properties.elements) if (bulletNames.has(element.local)) element.remove()
  if (!isOwn) return
  const add = (local: string, attributes: Readonly<Record<string, string>>) =>
    insertChildByOrder(
      properties,
      EditableElement.create(siblingName(properties, local), attributes),
      IN_PARAGRAPH_PROPERTIES
    )
  // null writes buNone, which turns off a bullet that the layout would pass on; "inherited" has
  // returned above and leaves that bullet in force.
  if (bullet.char === null) {
    add("buNone", {})
  } else {
    // The font of the text may lack the sign.
    add("buFont", { typeface: "Arial" })
    add("buChar", { char: bullet.char })
  }
}
