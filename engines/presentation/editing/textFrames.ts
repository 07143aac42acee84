/*
 * Changes how a text sits in its shape by editing the bodyPr element of the drawing in place.
 * Anchor and wrapping become attributes of it, while the fit becomes a child element that must
 * stand at its place among the others. A shape without a txBody is refused.
 */
import {
  type ChildOrder,
  EditableElement,
  ensureChildInOrder,
  insertChildByOrder,
  siblingName
} from "../../office-files/index.ts"

/** How a text stands in its box. What is absent stays as it is. */
export interface TextFrameChange {
  readonly anchor?: keyof typeof ANCHORS
  readonly wraps?: boolean
  readonly autoFit?: "growBox" | "none" | ShrunkText
}

/** 1 is a font's whole size; 0.2 takes a fifth off the line spacing. */
export interface ShrunkText {
  readonly fontScale: number
  readonly lnSpcReduction: number
}

const ANCHORS = { top: "t", middle: "ctr", bottom: "b" } as const

/**
 * The schema fixes the order of children, so lists like this one tell the insertion where an
 * element may go.
 */
const IN_TEXT_BODY: ChildOrder = ["bodyPr", "lstStyle", "p"]
const AUTO_FITS = ["noAutofit", "normAutofit", "spAutoFit"] as const
const IN_BODY_PROPERTIES: ChildOrder = [
  "prstTxWarp",
  ...AUTO_FITS,
  "scene3d",
  "sp3d",
  "flatTx",
  "extLst"
]

export function setTextFrame(
  drawing: EditableElement,
  { anchor, wraps, autoFit }: TextFrameChange
): void {
  const textBody = drawing.child("txBody")
  if (!textBody) throw new Error("the shape has no text")
  const properties = ensureChildInOrder(textBody, siblingName(textBody, "bodyPr"), IN_TEXT_BODY)
  if (anchor !== undefined) properties.set("anchor", ANCHORS[anchor])
  if (wraps !== undefined) properties.set("wrap", wraps ? "square" : "none")
  if (autoFit !== undefined) writeAutoFit(properties, autoFit)
}

function writeAutoFit(
  properties: EditableElement,
  autoFit: NonNullable<TextFrameChange["autoFit"]>
): void {
  // The three fits exclude each other, so whichever is there goes before the new one comes in.
  for (const name of AUTO_FITS) properties.child(name)?.remove()
  const add = (local: string, attributes: Readonly<Record<string, string>> = {}) =>
    insertChildByOrder(
      properties,
      EditableElement.create(siblingName(properties, local), attributes),
      IN_BODY_PROPERTIES
    )
  if (autoFit === "growBox") add("spAutoFit")
  else if (autoFit === "none") add("noAutofit")
  else add("normAutofit", shrunkAttributes(autoFit))
}

function shrunkAttributes({
  fontScale,
  lnSpcReduction
}: ShrunkText): Readonly<Record<string, string>> {
  // Asked as a negated whole so that NaN, which fails every comparison, is refused too.
  if (!(fontScale >= 0.01 && fontScale <= 1 && lnSpcReduction >= 0 && lnSpcReduction <= 0.2)) {
    throw new Error("autoFit must keep a share of the font size, and most of the line spacing")
  }
  // Shares are written in thousandths of a percent: 0.625 becomes "62500". A scale of 1 and a
  // reduction of 0 write no attribute.
  return {
    ...(fontScale < 1 && { fontScale: `${Math.round(fontScale * 100_000)}` }),
    ...(lnSpcReduction > 0 && { lnSpcReduction: `${Math.round(lnSpcReduction * 100_000)}` })
  }
}
