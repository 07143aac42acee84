/*
 * Turns a computed fill of whatever kind into one that the renderer can paint. `adaptFill` picks
 * by kind and hands colours, pictures, tiles and gradients to their own adapters. What can't be
 * painted becomes "none", with a warning where the file holds something that is lost. Gradients
 * are kept by their source object, so the same computed gradient gives the same result object.
 */
import { type PartPath, withoutUndefined } from "../../../../office-files/index.ts"
import type { ComputedSlide } from "../../../reading/computed/ComputedView.ts"
import type {
  ComputedFill,
  ComputedGradientFill
} from "../../../reading/inherited/ComputedPaint.ts"
import type { RendererFill, RendererGradientFill } from "../../model/RendererPaint.ts"
import { FALLBACK_WARNINGS, pushAdapterWarning, UNRESOLVED_WARNINGS } from "../adapterWarnings.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import { adaptBlipEffects } from "./adaptBlipEffects.ts"
import { adaptColor } from "./adaptColor.ts"
import { adaptCrop, adaptPicture, adaptTileImageSize, type ImageHref } from "./adaptPicture.ts"
import { adaptTile } from "./adaptTile.ts"
import { stretchCrop } from "./stretchCrop.ts"

const NO_FILL: RendererFill = { type: "none" }
const BLACK = { hex: "#000000", alpha: 1 }
const WHITE = { hex: "#FFFFFF", alpha: 1 }

export function adaptFill(
  fill: ComputedFill | undefined,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  partPath: PartPath | undefined,
  imageHref?: ImageHref
): RendererFill {
  switch (fill?.kind) {
    case "solid":
      // A solid fill without a colour and a gradient without stops paint nothing, and neither
      // warns.
      return fill.color ? { type: "solid", color: adaptColor(fill.color) } : NO_FILL
    case "gradient":
      return fill.stops.length > 0 ? adaptGradient(fill) : NO_FILL
    case "pattern":
      return {
        type: "pattern",
        preset: fill.preset,
        foregroundColor: adaptColor(fill.foregroundColor ?? BLACK),
        backgroundColor: adaptColor(fill.backgroundColor ?? WHITE)
      }
    case "image": {
      const { media, tile, crop, stretch, blipEffects } = fill
      if (!media) {
        const message = "The picture of a fill is not in the file."
        pushAdapterWarning(diagnostics, UNRESOLVED_WARNINGS.image, message, slide, partPath)
        return NO_FILL
      }
      // A tiled picture keeps the file's crop and needs its own size to repeat. Otherwise the
      // stretch is folded into the crop: uncropped, with a left inset of 0.1, the picture spans
      // 0.9 of the box, and the left crop becomes -0.1 / 0.9, about -0.11.
      return withoutUndefined({
        type: "image" as const,
        ...adaptPicture(media, slide, diagnostics, partPath, imageHref),
        crop: tile ? adaptCrop(crop) : stretchCrop(adaptCrop(crop), stretch),
        blipEffects: blipEffects && adaptBlipEffects(blipEffects),
        ...(tile && {
          tile: adaptTile(tile, slide, diagnostics, partPath),
          ...adaptTileImageSize(media)
        })
      })
    }
    case "raw": {
      const message = "A fill that can't be read is not painted."
      pushAdapterWarning(diagnostics, FALLBACK_WARNINGS.rawFill, message, slide, partPath)
      return NO_FILL
    }
    // The shape is filled with what the slide has behind it.
    case "background":
      return adaptBackgroundFill(slide)
    default:
      return NO_FILL
  }
}

/** Most backgrounds have one colour, which looks the same wherever it begins. */
function adaptBackgroundFill({ background }: ComputedSlide): RendererFill {
  const fill = background && "fill" in background ? background.fill : undefined
  // Alpha must be exactly 1. A translucent colour, a gradient or a picture stays "background", for
  // the renderer to work out.
  const isPlain = fill?.kind === "solid" && fill.color?.alpha === 1
  return isPlain ? { type: "solid", color: adaptColor(fill.color) } : { type: "background" }
}

/** Shapes that take the same gradient from the theme share one. */
const adaptedGradients = new WeakMap<ComputedGradientFill, RendererGradientFill>()

/** One with at least one stop. */
export function adaptGradient(fill: ComputedGradientFill): RendererGradientFill {
  // The key is the object, not its content, so equal gradients in two objects are adapted twice.
  // Whoever gets the result must not change it, as others may hold it too.
  const known = adaptedGradients.get(fill)
  if (known) return known
  const { gradientType, stops, angle = 0, centerX, centerY } = fill
  // Angles are divided by 60000, so 5400000 becomes 90; a missing angle is 0.
  const gradient: RendererGradientFill = withoutUndefined({
    type: "gradient" as const,
    gradientType,
    stops: stops.map(({ position, color }) => ({ position, color: adaptColor(color) })),
    angle: angle / 60000,
    centerX,
    centerY
  })
  adaptedGradients.set(fill, gradient)
  return gradient
}
