/*
 * Copies the settings of a pen, brush or font into the state, while a palette is kept by
 * reference. Colours go through setGdiColor, which remembers those that name a palette entry, so
 * that selecting another palette can work them out again.
 */
import type { DcState } from "../replay/DcState.ts"
import type { GdiBrush, GdiFont, GdiObject, GdiPen } from "../replay/GdiObject.ts"
import { refreshPaletteColors, setGdiColor } from "./colorRefs.ts"

const HATCHED = 2

/** Makes an object what the device context draws with. */
export function selectGdiObject(state: DcState, object: GdiObject): void {
  if (object.kind === "pen") selectPen(state, object)
  else if (object.kind === "brush") selectBrush(state, object)
  else if (object.kind === "font") selectFont(state, object)
  else if (object.kind === "palette") {
    // Must come before the refresh, which reads the entries from state.palette.
    state.palette = object
    refreshPaletteColors(state)
  }
}

function selectPen(state: DcState, pen: GdiPen): void {
  state.penStyle = pen.style
  state.penWidth = pen.width
  state.penExtended = pen.extended === true
  state.penFlags = pen.style
  state.penUserStyle = pen.userStyle ?? []
  setGdiColor(state, "pen", pen.color)
}

function selectBrush(state: DcState, brush: GdiBrush): void {
  const { pattern, hatch } = brush
  // A pattern decides the style whatever the brush itself says, so a patterned brush never counts
  // as hollow.
  state.brushStyle = pattern?.kind === "mono" ? 3 : pattern?.kind === "bitmap" ? 6 : brush.style
  // A hatch outside 0 to 5 leaves no pattern, and realizeBrush then paints the plain colour.
  const isHatch = brush.style === HATCHED && hatch >= 0 && hatch <= 5
  state.brushPattern = pattern ?? (isHatch ? { kind: "hatch", hatch } : null)
  setGdiColor(state, "brush", brush.color)
}

function selectFont(state: DcState, { font }: GdiFont): void {
  state.fontHeight = font.height
  state.fontWeight = font.weight
  state.fontItalic = font.italic
  state.fontUnderline = font.underline
  state.fontStrikeOut = font.strikeOut
  state.fontFamily = font.family
  state.fontEscapementTenthDeg = font.escapementTenthDeg ?? 0
  state.fontDetails = font.details
}
