/** In pixels, or in the units of a picture. */
export interface Size {
  readonly width: number
  readonly height: number
}

export interface Point {
  readonly x: number
  readonly y: number
}

/** Where a picture lies in its box: its corner, and the pixels that one of its units takes. */
export interface Transform extends Point {
  readonly scale: number
}

/** Kept free around a fitted picture on every side. */
export const FIT_PADDING_PX = 24
const MIN_SCALE = 0.05
const MAX_SCALE = 20

export const clampScale = (scale: number): number => Math.min(MAX_SCALE, Math.max(MIN_SCALE, scale))

/** The size that a picture gives itself, if it does. */
export function getSvgSize(svg: string): Size | null {
  const [, , width, height] = (readAttribute(svg, "viewBox") ?? "").trim().split(/\s+/).map(Number)
  return (
    toSize(width, height) ??
    toSize(
      Number.parseFloat(readAttribute(svg, "width") ?? ""),
      Number.parseFloat(readAttribute(svg, "height") ?? "")
    )
  )
}

function readAttribute(svg: string, name: string): string | undefined {
  const match = new RegExp(`\\s${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)')`, "i").exec(svg)
  return match?.[1] ?? match?.[2]
}

function toSize(width = 0, height = 0): Size | null {
  return width > 0 && height > 0 ? { width, height } : null
}

/** Shows all of the picture in the middle of the box, never larger than it is. */
export function getFitTransform(box: Size, picture: Size): Transform {
  const roomX = Math.max(1, box.width - 2 * FIT_PADDING_PX)
  const roomY = Math.max(1, box.height - 2 * FIT_PADDING_PX)
  const scale = clampScale(Math.min(1, roomX / picture.width, roomY / picture.height))
  return {
    scale,
    x: (box.width - picture.width * scale) / 2,
    y: (box.height - picture.height * scale) / 2
  }
}

/** What lies under the point stays there. */
export function zoomTransformAtPoint(
  transform: Transform,
  point: Point,
  nextScale: number
): Transform {
  const scale = clampScale(nextScale)
  const growth = scale / transform.scale
  return {
    scale,
    x: point.x - (point.x - transform.x) * growth,
    y: point.y - (point.y - transform.y) * growth
  }
}
