import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { coverCrop } from "../backgrounds/framing.ts"
import type { SlideInteraction } from "../selection/SlideInteraction.ts"
import type { IntentOutcome } from "../session/IntentQueue.ts"

export interface PreparedPicture {
  readonly bytes: Uint8Array<ArrayBuffer>
  readonly format: "png" | "jpeg"
  /** In pixels. */
  readonly width: number
  readonly height: number
}

type SlideSize = Pick<SlideState, "width" | "height">

/** Of the slide. One pixel of a smaller picture is one unit. */
const MAX_SLIDE_SHARE = 0.6
/** Twice what the largest screens show. Cameras take far more, and a deck has to be sent around. */
const MAX_SIDE = 4096
const JPEG_QUALITY = 0.9

/**
 * As all programs show it: upright, though its camera lay on its side, and without what that wrote into it.
 * Null for a file that is no picture.
 */
export async function preparePresentationImage(file: Blob): Promise<PreparedPicture | null> {
  let bitmap: ImageBitmap
  try {
    bitmap = await createImageBitmap(file)
  } catch {
    return null
  }
  const scale = Math.min(1, MAX_SIDE / Math.max(bitmap.width, bitmap.height))
  const width = Math.max(1, Math.round(bitmap.width * scale))
  const height = Math.max(1, Math.round(bitmap.height * scale))
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext("2d")
  context?.drawImage(bitmap, 0, 0, width, height)
  bitmap.close()
  return context ? await encode(context, file.type === "image/jpeg" ? "jpeg" : "png") : null
}

async function encode(
  { canvas }: OffscreenCanvasRenderingContext2D,
  format: PreparedPicture["format"]
): Promise<PreparedPicture> {
  const blob = await canvas.convertToBlob({ type: `image/${format}`, quality: JPEG_QUALITY })
  const { width, height } = canvas
  return { bytes: await blob.bytes(), format, width, height }
}

/** Around a point, within the slide, and never enlarged. */
export function imageBoundsAt(image: SlideSize, center: SlidePoint, slide: SlideSize): SlideBounds {
  const scale = Math.min(
    1,
    (slide.width * MAX_SLIDE_SHARE) / image.width,
    (slide.height * MAX_SLIDE_SHARE) / image.height
  )
  const [width, height] = [image.width * scale, image.height * scale]
  return {
    x: within(center.x - width / 2, slide.width - width),
    y: within(center.y - height / 2, slide.height - height),
    width,
    height
  }
}

const within = (start: number, most: number): number => Math.max(0, Math.min(start, most))

export type PictureOutcome = IntentOutcome | "no-picture"

/** A place that it fills, or one that it lies around. */
export type PictureTarget =
  | { readonly kind: "frame"; readonly bounds: SlideBounds }
  | ({ readonly kind: "point" } & SlidePoint)

/** Puts a picture there, or in the middle of the slide. */
export async function insertPresentationImage(
  interaction: SlideInteraction,
  file: File,
  target?: PictureTarget
): Promise<PictureOutcome> {
  const { slide } = interaction
  const image = await preparePresentationImage(file)
  if (!image || !slide) return "no-picture"
  const picture = { bytes: image.bytes, name: file.name }
  // A large one takes a moment, and somebody may look at another slide by then.
  const { slideId } = slide
  if (target?.kind === "frame") {
    const { bounds } = target
    const crop = coverCrop(image, bounds)
    return await interaction.insertElement({ kind: "image.add", picture, bounds, crop }, slideId)
  }
  const bounds = imageBoundsAt(image, target ?? { x: slide.width / 2, y: slide.height / 2 }, slide)
  return await interaction.insertElement({ kind: "image.add", picture, bounds }, slideId)
}
