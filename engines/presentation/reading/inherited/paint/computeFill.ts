/*
 * Turns a source fill into one with resolved colours and a picture that has been looked up,
 * keeping the source beside it. Each kind has its own branch, and a gradient goes through
 * `computeGradient`.
 */
import { type PartPath, resolveColor, withoutUndefined } from "../../../../office-files/index.ts"
import type { SourceFill, SourceGradientFill } from "../../paint/SourceFill.ts"
import type { ComputeContext } from "../ComputeContext.ts"
import type { ComputedFill, ComputedGradientFill } from "../ComputedPaint.ts"
import { resolveBlipRelationship } from "../relationships/resolveBlipRelationship.ts"
import { computeBlipEffects } from "./computeBlipEffects.ts"

/** `partPath` is the part that holds the fill, and so the links to its pictures. */
export function computeFill(
  context: ComputeContext,
  fill: SourceFill,
  partPath: PartPath
): ComputedFill {
  switch (fill.kind) {
    case "solid":
      return withoutUndefined({
        kind: "solid" as const,
        source: fill,
        color: resolveColor(context, fill.color)
      })
    case "gradient":
      return computeGradient(context, fill)
    case "image":
      // The picture is looked up among the links of `partPath`, so a fill taken from a layout or
      // theme must come with that part and not the slide's.
      return withoutUndefined({
        kind: "image" as const,
        source: fill,
        media: resolveBlipRelationship(context, partPath, fill)?.media,
        tile: fill.tile,
        crop: fill.crop,
        stretch: fill.stretch,
        blipEffects: fill.blipEffects && computeBlipEffects(context, fill.blipEffects)
      })
    case "pattern":
      return withoutUndefined({
        kind: "pattern" as const,
        source: fill,
        preset: fill.preset,
        foregroundColor: resolveColor(context, fill.foregroundColor),
        backgroundColor: resolveColor(context, fill.backgroundColor)
      })
    case "group":
      // The group's fill is already computed and is returned as it is, so its `source` is the
      // group's fill, not this one. Without a group fill nothing is painted.
      return context.groupFill ?? { kind: "none", source: fill }
    // The kinds left here have no colour or picture to resolve.
    default:
      return { kind: fill.kind, source: fill }
  }
}

function computeGradient(context: ComputeContext, fill: SourceGradientFill): ComputedGradientFill {
  // A stop without a colour is dropped while the others keep their positions, so the list can end
  // up shorter, or empty.
  const stops = fill.stops.flatMap(({ position, color: source }) => {
    const color = resolveColor(context, source)
    return color ? { position, color } : []
  })
  const { kind, gradientType } = fill
  // Tested on `fill` itself, since that narrows its type to the one with an angle or with a
  // centre.
  return fill.gradientType === "linear"
    ? { kind, source: fill, gradientType, stops, angle: fill.angle }
    : { kind, source: fill, gradientType, stops, centerX: fill.centerX, centerY: fill.centerY }
}
