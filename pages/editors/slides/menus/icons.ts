/*
 * Draws the icons for text anchoring, corner radius and stacking order from SVG path strings.
 */
import { drawIcon } from "../../../base/design-system/index.ts"

const lineAt = (y: number): string => `M4 ${y}h16`

/** Where a text stands in its box. */
export const TEXT_ANCHOR_ICONS = {
  top: drawIcon({ accent: "M8 9h8M8 13h8", lines: lineAt(4) }),
  middle: drawIcon({ accent: "M8 7h8M8 17h8", lines: lineAt(12) }),
  bottom: drawIcon({ accent: "M8 11h8M8 15h8", lines: lineAt(20) })
}

export const IconCornerRadius = drawIcon({ lines: "M3 21V11a8 8 0 0 1 8-8h10" })

// A sheet over another one, and where it goes.
export const ORDER_ICONS = {
  front: drawIcon({ accent: "M4 4h9v9H4z", lines: "M17 20V9M13 13l4-4 4 4M13 5h8" }),
  forward: drawIcon({ accent: "M4 4h9v9H4z", lines: "M17 20V9M13 13l4-4 4 4" }),
  backward: drawIcon({ accent: "M4 11h9v9H4z", lines: "M17 4v11M13 11l4 4 4-4" }),
  back: drawIcon({ accent: "M4 11h9v9H4z", lines: "M17 4v11M13 11l4 4 4-4M13 19h8" })
}
