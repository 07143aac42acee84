import type { CSSProperties } from "react"

/** Of the box. */
const HALF = "50%"
/** Panels leave the beginning of the chat shell uncovered, as wide as its column. */
const UNCOVERED_CENTER = "calc(var(--chat-shell-column-width, 100%) / 2)"

/**
 * A column in the middle of what panels leave uncovered, at least a gutter away from both sides of its
 * box. Lengths are written as in a style sheet.
 */
export function centeredColumn(
  maxWidth: string,
  gutter: string,
  y = "0px"
): { readonly style: CSSProperties } {
  const room = `calc(var(--chat-shell-column-width, calc(100% + 2 * ${gutter})) - 2 * ${gutter})`
  const width = `min(${maxWidth}, ${room})`
  const farthest = `(${HALF} - ${width} / 2 - ${gutter})`
  const shift = `clamp(min(0px, -1 * ${farthest}), ${UNCOVERED_CENTER} - ${HALF}, max(0px, ${farthest}))`
  return {
    style: {
      position: "relative",
      insetInlineStart: shift,
      top: y,
      width: "100%",
      maxWidth: width,
      marginInline: "auto"
    }
  }
}
