/*
 * Reduces computed fills, outlines and colours to the choices that the page offers. `projectFill`
 * and `projectColor` are shared with tables, so cells and shapes report colours alike.
 */
import type { ComputedElement, ComputedFill, ResolvedColor } from "#engines/presentation/index.ts"
import {
  type ColorChoice,
  dashSchema,
  type FillChoice
} from "#shared/records/presentations/choices.ts"
import type { ShapeStyleState } from "#shared/records/presentations/PresentationState.ts"
import { hasArrow } from "../hasArrow.ts"
import { EMU_PER_POINT } from "../units.ts"

/** A line without a width has this one. */
const USUAL_WIDTH = 9525

/**
 * `fill` is optional in the type because connectors come through here as well.
 */
export function projectStyle({
  kind,
  fill,
  outline
}: Extract<ComputedElement, { readonly kind: "shape" | "connector" }> & {
  readonly fill?: ComputedFill
}): ShapeStyleState {
  // Without an outline the fill is reported as none, but still with the usual width: 9525 EMU, or
  // 0.75 points.
  const { source, width = USUAL_WIDTH, fill: lineFill } = outline ?? {}
  // A dash that the schema does not know leaves `data` undefined. The outline then counts as
  // dashed if it has a custom pattern, and else as solid.
  const dash = dashSchema.safeParse(source?.dashStyle)
  return {
    fill: projectFill(fill),
    outline: projectFill(lineFill),
    outlineDash: dash.data ?? (source?.customDash ? "dash" : "solid"),
    outlineWidth: width / EMU_PER_POINT,
    ...(kind === "connector" && {
      arrows: { start: hasArrow(source?.headEnd), end: hasArrow(source?.tailEnd) }
    })
  }
}

/** Null for what is no single colour. */
export function projectFill(fill: ComputedFill | undefined): FillChoice | null {
  // No fill and null are different answers: "none" means nothing is painted, null means something
  // that is no single colour, such as a picture.
  if (!fill || fill.kind === "none") return { kind: "none" }
  return fill.kind === "solid" && fill.color
    ? { kind: "solid", color: projectColor(fill.color) }
    : null
}

/** As drawn, also where it follows the theme. */
export const projectColor = ({ hex, alpha }: ResolvedColor): ColorChoice => ({
  kind: "srgb",
  hex: hex.slice(1),
  ...(alpha < 1 && { alpha })
})
