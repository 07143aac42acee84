import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { coverCrop } from "../backgrounds/framing.ts"
import type { SlideInteraction } from "../selection/SlideInteraction.ts"
import type { OpenDeck } from "../session/DeckSessionContext.ts"
import type { PictureSource } from "../session/PresentationAction.ts"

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

export type PictureInsertResult =
  | { readonly status: "inserted"; readonly image: PreparedPicture }
  | { readonly status: "rejected"; readonly reason: "no-picture" | "deck-full" | "failed" }

/** A place that it fills, or one that it lies around. */
export type PictureTarget =
  | { readonly kind: "frame"; readonly bounds: SlideBounds }
  | ({ readonly kind: "point" } & SlidePoint)

/** Puts a picture there, or in the middle of the slide. */
export async function insertPresentationImage(
  { session, onPresentationAction }: OpenDeck,
  file: File,
  source: PictureSource,
  target?: PictureTarget
): Promise<PictureInsertResult> {
  const result = await insertPrepared(session.interaction, file, target)
  onPresentationAction(
    result.status === "inserted"
      ? {
          action: "image_inserted",
          format: result.image.format,
          image_bytes: result.image.bytes.length,
          source,
          source_bytes: file.size
        }
      : { action: "image_rejected", reason: result.reason, source }
  )
  return result
}

async function insertPrepared(
  interaction: SlideInteraction,
  file: File,
  target: PictureTarget | undefined
): Promise<PictureInsertResult> {
  const { slide } = interaction
  if (!slide) return { status: "rejected", reason: "failed" }
  const image = await preparePresentationImage(file)
  if (!image) return { status: "rejected", reason: "no-picture" }
  const place =
    target?.kind === "frame"
      ? { bounds: target.bounds, crop: coverCrop(image, target.bounds) }
      : {
          bounds: imageBoundsAt(image, target ?? { x: slide.width / 2, y: slide.height / 2 }, slide)
        }
  const picture = { bytes: image.bytes, name: file.name }
  // A large one takes a moment, and somebody may look at another slide by then.
  const { slideId } = slide
  const outcome = await interaction.insertInTurn(() =>
    interaction.insertElement({ kind: "image.add", picture, ...place }, slideId)
  )
  if (outcome === "committed") return { status: "inserted", image }
  return { status: "rejected", reason: outcome === "deck-full" ? outcome : "failed" }
}
