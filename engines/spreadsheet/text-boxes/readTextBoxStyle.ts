/*
 * Reads the look of a text box from two elements: the shape gives fill, outline and rotation, and
 * the text body gives padding, alignment, direction and overflow. The two meet in the rotation of
 * the text, which depends on how the shape is turned and flipped. Missing attributes fall back to
 * fixed defaults, except that colours and the width of the outline are left out.
 */
import {
  emuAttr,
  getAttr,
  getChild,
  isTrue,
  numericAttr,
  type XmlNode
} from "../../office-files/index.ts"
import { emuToPixels } from "../base/emuToPixels.ts"
import { type DrawingColors, drawingMlFillColor } from "../colours/drawingMlFillColor.ts"
import type { TextBoxStyle } from "./SpreadsheetTextBox.ts"

/**
 * A rotation of 5400000 is 90 degrees.
 */
const UNITS_PER_DEGREE = 60_000
const MAX_BORDER_PIXELS = 100
/** A twentieth and a tenth of an inch. */
const PADDING = { tIns: 4.8, rIns: 9.6, bIns: 4.8, lIns: 9.6 } as const

/**
 * Only what differs from "top" is listed; the lookup falls back to it for missing and unknown
 * anchors.
 */
const VERTICAL_ALIGNMENTS: ReadonlyMap<string, TextBoxStyle["verticalAlignment"]> = new Map([
  ["ctr", "center"],
  ["b", "bottom"]
])
const WRITING_MODES: ReadonlyMap<string, TextBoxStyle["writingMode"]> = new Map([
  ["vert", "vertical-rl"],
  ["eaVert", "vertical-rl"],
  ["wordArtVertRtl", "vertical-rl"],
  ["wordArtVert", "vertical-lr"],
  ["mongolianVert", "vertical-lr"],
  ["vert270", "sideways-lr"]
])

/** Of the properties of a shape, and of the text within. */
export function readTextBoxStyle(
  shape: XmlNode | undefined,
  body: XmlNode | undefined,
  colors: DrawingColors
): TextBoxStyle {
  const transform = getChild(shape, "xfrm")
  const line = getChild(shape, "ln")
  const backgroundColor = drawingMlFillColor(getChild(shape, "solidFill"), colors)
  const borderColor = drawingMlFillColor(getChild(line, "solidFill"), colors)
  const borderWidth = emuAttr(line, "w")
  // Kept as written, because the rotation of the text still subtracts it. Both are brought into
  // range only at the end.
  const rotation = readDegrees(transform)
  // A written 0 counts and removes the padding; only a missing attribute takes the default.
  const inset = (name: keyof typeof PADDING): number => {
    const written = emuAttr(body, name)
    return written === undefined ? PADDING[name] : emuToPixels(written)
  }
  // A vertical flip turns the text by half a circle, and upright text takes back the rotation of
  // its shape. With a shape at 90 degrees, flipped and upright, that is 0 + 180 - 90 = 90.
  const textRotation =
    readDegrees(body) +
    (isTrue(getAttr(transform, "flipV")) ? 180 : 0) -
    (isTrue(getAttr(body, "upright")) ? rotation : 0)
  const overflow = getAttr(body, "vertOverflow")
  // The width of the outline is held between 0 and 100 pixels. Text wraps unless "none" is
  // written, so a missing attribute wraps.
  return {
    ...(backgroundColor !== undefined && { backgroundColor }),
    ...(borderColor !== undefined && { borderColor }),
    ...(borderWidth !== undefined && {
      borderWidthPixels: Math.max(0, Math.min(emuToPixels(borderWidth), MAX_BORDER_PIXELS))
    }),
    centersTextBlock: isTrue(getAttr(body, "anchorCtr")),
    clipsTextHorizontally: getAttr(body, "horzOverflow") === "clip",
    clipsTextVertically: overflow === "clip" || overflow === "ellipsis",
    padding: {
      top: inset("tIns"),
      right: inset("rIns"),
      bottom: inset("bIns"),
      left: inset("lIns")
    },
    rotationDegrees: normalize(rotation),
    textRotationDegrees: normalize(textRotation),
    verticalAlignment: VERTICAL_ALIGNMENTS.get(getAttr(body, "anchor") ?? "") ?? "top",
    writingMode: WRITING_MODES.get(getAttr(body, "vert") ?? "") ?? "horizontal-tb",
    wrap: getAttr(body, "wrap") !== "none"
  }
}

/**
 * No element, or no rotation on it, counts as 0.
 */
const readDegrees = (element: XmlNode | undefined): number =>
  (numericAttr(element, "rot") ?? 0) / UNITS_PER_DEGREE

/** From 0 to 360. */
const normalize = (degrees: number): number => ((degrees % 360) + 360) % 360
