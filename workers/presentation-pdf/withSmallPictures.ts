import {
  base64ToUint8Array,
  readImageHeader,
  uint8ArrayToBase64
} from "#engines/presentation/index.ts"
import { OMITTED_PICTURE_HREF } from "../presentation-limits/omittedPicture.ts"
import { PRESENTATION_PDF_PIXEL_RATIO } from "./rasterizeSlide.ts"

export interface PixelSize {
  readonly width: number
  readonly height: number
}

/** Null when this machine can't read the picture. */
export type ShrinkPicture = (
  picture: Blob,
  from: PixelSize,
  to: PixelSize
) => Promise<Uint8Array | null>

/** Smaller pictures cost less than shrinking them. */
const LARGE = 4_000_000
/** Of one slide. The rasteriser unpacks all its pictures at once, each time they are used, into four bytes a pixel. */
const MOST_PIXELS = 150_000_000

const IMAGE = /<image[^>]*? href="(data:([^;"]+);base64,([^"]*))"[^>]*>/g
/** In base64, a whole number of bytes. What stands before a photograph's size is shorter. */
const HEAD = 400_000

interface UsedPicture extends PixelSize {
  readonly mimeType: string
  readonly base64: string
  /** In pixels of the slide, where it is drawn largest. */
  drawn: PixelSize
  uses: number
}

/**
 * A slide whose pictures have no more pixels than are seen: some photographs would fill the rasteriser's memory, which
 * it never gives back. What is still too much becomes grey.
 */
export async function withSmallPictures(svg: string, shrink: ShrinkPicture): Promise<string> {
  const pictures = findPictures(svg)
  const addresses = new Map<string, string>()
  let room = MOST_PIXELS
  for (const [address, picture] of pictures) {
    const target = seenPixels(picture)
    const isSmaller = target.width * target.height < 0.8 * picture.width * picture.height
    const bytes = isSmaller ? await shrink(toBlob(picture), picture, target) : null
    if (bytes)
      addresses.set(address, `data:${picture.mimeType};base64,${uint8ArrayToBase64(bytes)}`)
    const { width, height } = bytes ? target : picture
    const pixels = width * height * picture.uses
    if (pixels > room) addresses.set(address, OMITTED_PICTURE_HREF)
    else room -= pixels
  }
  if (addresses.size === 0) return svg
  return svg.replaceAll(IMAGE, (image, address: string) => {
    const small = addresses.get(address)
    return small === undefined ? image : image.replace(address, () => small)
  })
}

/** The large ones, by their addresses. */
function findPictures(svg: string): ReadonlyMap<string, UsedPicture> {
  const pictures = new Map<string, UsedPicture>()
  for (const [image, address = "", mimeType = "", base64 = ""] of svg.matchAll(IMAGE)) {
    const drawn = { width: lengthOf(image, "width"), height: lengthOf(image, "height") }
    const known = pictures.get(address)
    if (known) {
      known.uses++
      known.drawn = {
        width: Math.max(known.drawn.width, drawn.width),
        height: Math.max(known.drawn.height, drawn.height)
      }
      continue
    }
    const header = readImageHeader(base64ToUint8Array(base64.slice(0, HEAD)))
    if (header && header.width * header.height > LARGE)
      pictures.set(address, { ...header, mimeType, base64, drawn, uses: 1 })
  }
  return pictures
}

function lengthOf(image: string, name: string): number {
  return Number(new RegExp(` ${name}="([\\d.]+)"`).exec(image)?.[1] ?? 0)
}

function seenPixels({ width, height, drawn }: UsedPicture): PixelSize {
  const scale = Math.min(
    1,
    PRESENTATION_PDF_PIXEL_RATIO * Math.max(drawn.width / width, drawn.height / height)
  )
  return {
    width: Math.max(1, Math.round(width * scale)),
    height: Math.max(1, Math.round(height * scale))
  }
}

function toBlob({ base64, mimeType }: UsedPicture): Blob {
  return new Blob([base64ToUint8Array(base64) as BlobPart], { type: mimeType })
}
