import type { PictureCrop, SlidePoint } from "#shared/records/presentations/choices.ts"

interface Size {
  readonly width: number
  readonly height: number
}

/** Width over height. */
export interface Aspects {
  readonly image: number
  readonly slide: number
}

/** The part of a picture that a slide shows. */
export interface Framing {
  /** Its middle, as shares of the picture. */
  readonly centerX: number
  readonly centerY: number
  /** 1 shows as much as can be seen without an empty edge. */
  readonly zoom: number
}

/** What all insets are shares of. */
const FULL_CROP = 1
/** Files keep so many parts of it. */
const PRECISION = 100_000
export const MAX_BACKGROUND_ZOOM = 4

const rounded = (share: number): number => Math.round(share * PRECISION) / PRECISION
const within = (value: number, least: number, most: number): number =>
  Math.min(Math.max(value, least), most)

/** How much of a picture a slide shows that it just covers. */
const coverShare = ({ image, slide }: Aspects): Size => ({
  width: Math.min(1, slide / image),
  height: Math.min(1, image / slide)
})

function shownShare(zoom: number, aspects: Aspects): Size {
  const { width, height } = coverShare(aspects)
  return { width: width / zoom, height: height / zoom }
}

/** Cuts a picture so that it fills a frame, alike on both sides. */
export function coverCrop(image: Size, frame: Size): PictureCrop {
  const [picture, hole] = [image.width / image.height, frame.width / frame.height]
  const isWider = picture > hole
  const inset = rounded(((1 - (isWider ? hole / picture : picture / hole)) / 2) * FULL_CROP)
  return isWider
    ? { left: inset, top: 0, right: inset, bottom: 0 }
    : { left: 0, top: inset, right: 0, bottom: inset }
}

export function framingOf({ left, top, right, bottom }: PictureCrop, aspects: Aspects): Framing {
  const width = (FULL_CROP - left - right) / FULL_CROP
  const height = (FULL_CROP - top - bottom) / FULL_CROP
  return keptOnPicture(
    {
      centerX: left / FULL_CROP + width / 2,
      centerY: top / FULL_CROP + height / 2,
      zoom: coverShare(aspects).width / width
    },
    aspects
  )
}

export function cropOf({ centerX, centerY, zoom }: Framing, aspects: Aspects): PictureCrop {
  const shown = shownShare(zoom, aspects)
  const left = rounded((centerX - shown.width / 2) * FULL_CROP)
  const top = rounded((centerY - shown.height / 2) * FULL_CROP)
  return {
    left,
    top,
    right: rounded(FULL_CROP - left - rounded(shown.width * FULL_CROP)),
    bottom: rounded(FULL_CROP - top - rounded(shown.height * FULL_CROP))
  }
}

/** Nothing beside the picture is ever shown. */
export function keptOnPicture({ centerX, centerY, zoom }: Framing, aspects: Aspects): Framing {
  const kept = within(zoom, 1, MAX_BACKGROUND_ZOOM)
  const { width, height } = shownShare(kept, aspects)
  return {
    centerX: within(centerX, width / 2, 1 - width / 2),
    centerY: within(centerY, height / 2, 1 - height / 2),
    zoom: kept
  }
}

/** The picture goes where it is dragged. The drag comes as shares of the slide. */
export function pannedFraming(framing: Framing, drag: SlidePoint, aspects: Aspects): Framing {
  const { width, height } = shownShare(framing.zoom, aspects)
  return keptOnPicture(
    {
      ...framing,
      centerX: framing.centerX - drag.x * width,
      centerY: framing.centerY - drag.y * height
    },
    aspects
  )
}
