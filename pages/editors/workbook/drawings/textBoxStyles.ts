/*
 * Translates the style of a text box into CSS for its three levels: frame, body and run. The frame
 * sets the text colour and the body the font, size and line height, and a run overrides just what
 * it names and inherits the rest. Sizes of text are in points, while borders and padding are in
 * pixels.
 */
import type { CSSProperties } from "react"
import type { TextBoxRunStyle, TextBoxStyle } from "#engines/spreadsheet/index.ts"
import { getTurnedFrameStyle } from "../overlays/turnedFrameStyle.ts"

// A text box looks as its author's program draws it, whatever the app looks like.
const TEXT_BOX_DEFAULT_TEXT_COLOR = "#000000"
const FONTS = "Aptos, Calibri, Arial, sans-serif"

/** Half of the border lies outside, so it takes nothing from the text. */
export const textBoxFrameStyle = ({
  backgroundColor = "transparent",
  borderColor,
  borderWidthPixels = 1
}: TextBoxStyle): CSSProperties => ({
  color: TEXT_BOX_DEFAULT_TEXT_COLOR,
  backgroundColor,
  ...(borderColor !== undefined && {
    outline: `${borderWidthPixels}px solid ${borderColor}`,
    outlineOffset: -borderWidthPixels / 2
  })
})

/**
 * These act along the body's flex column, which follows the writing mode: in vertical writing,
 * "top" means the side where the first line stands.
 */
const SIDES = { top: "flex-start", center: "center", bottom: "flex-end" } as const

/**
 * Padding counts as part of the size, so it doesn't make the body larger than its frame. Each
 * direction is clipped by itself: "clip" leaves the other one visible, which "hidden" would not.
 * Without wrap, lines break just where the text has a line break.
 */
export const textBoxBodyStyle = ({
  padding,
  verticalAlignment,
  clipsTextHorizontally,
  clipsTextVertically,
  textRotationDegrees,
  writingMode,
  wrap
}: TextBoxStyle): CSSProperties => ({
  ...getTurnedFrameStyle(`rotate(${textRotationDegrees}deg)`, textRotationDegrees),
  boxSizing: "border-box",
  display: "flex",
  flexDirection: "column",
  justifyContent: SIDES[verticalAlignment],
  padding: `${padding.top}px ${padding.right}px ${padding.bottom}px ${padding.left}px`,
  fontFamily: FONTS,
  fontSize: "11pt",
  lineHeight: 1.2,
  overflowX: clipsTextHorizontally ? "clip" : "visible",
  overflowY: clipsTextVertically ? "clip" : "visible",
  whiteSpace: wrap ? "pre-wrap" : "pre",
  writingMode
})

const SCRIPTS = { superscript: "super", subscript: "sub" } as const

export function textRunStyle({
  bold,
  italic,
  underline,
  strike,
  fontSizePoints,
  fontFamily,
  color,
  verticalAlign
}: TextBoxRunStyle): CSSProperties {
  // Both kinds of line go into one property, as "underline line-through", because a second
  // textDecoration would replace the first.
  const lines = [underline && "underline", strike && "line-through"].filter(Boolean)
  // Keys without a value are left out, so a run without a size keeps the body's 11pt.
  return {
    ...(color !== undefined && { color }),
    ...(fontFamily !== undefined && { fontFamily }),
    ...(fontSizePoints !== undefined && { fontSize: `${fontSizePoints}pt` }),
    ...(italic && { fontStyle: "italic" }),
    ...(bold && { fontWeight: "bold" }),
    textDecoration: lines.length > 0 ? lines.join(" ") : "none",
    ...(verticalAlign && { verticalAlign: SCRIPTS[verticalAlign] })
  }
}
