import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { rgbToCssHex } from "../colour/cssColors.ts"
import { PathBuilder } from "../geometry/PathBuilder.ts"
import { spanRects } from "../pixels/canvasBoxes.ts"
import { SpanList } from "../pixels/SpanList.ts"
import { fmt } from "./attributes.ts"
import { pathData } from "./pathData.ts"
import type { SvgNode } from "./SvgNode.ts"

const MOST_PIXELS = 1024
const MOST_COLORS = 8

/**
 * The pixels of a small tile as shapes; null for one that is more than a hatch. A picture would lose its
 * lines or turn black where the drawing is shown smaller, and be blurred where it is shown larger.
 */
export function tileShapes({ data, width, height }: DecodedPicture): readonly SvgNode[] | null {
  if (width * height > MOST_PIXELS) return null
  const pixels = new DataView(data.buffer, data.byteOffset, data.byteLength)
  const runs = new Map<number, SpanList>()
  const counts = new Map<number, number>()
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width;) {
      const first = x
      const color = pixels.getUint32((y * width + x) * 4)
      while (x < width && pixels.getUint32((y * width + x) * 4) === color) x++
      const ofColor = runs.get(color) ?? new SpanList()
      ofColor.add(y, first, x)
      runs.set(color, ofColor)
      counts.set(color, (counts.get(color) ?? 0) + x - first)
    }
  }
  // One colour has no lines to lose.
  if (runs.size === 1 || runs.size > MOST_COLORS) return null
  // The commonest colour fills the tile, so that no gaps show between the others and it.
  const [ground] = [...counts].reduce((one, other) => (other[1] > one[1] ? other : one))
  runs.delete(ground)
  const whole = new SpanList()
  for (let y = 0; y < height; y++) whole.add(y, 0, width)
  return [[ground, whole] as const, ...runs]
    .filter(([color]) => (color & 255) !== 0)
    .map(([color, spans]) => {
      const path = new PathBuilder()
      for (const { x, y, w, h } of spanRects(spans)) path.rect(x, y, w, h)
      const opacity = (color & 255) / 255
      return {
        tag: "path",
        attrs: {
          d: pathData(path.segs),
          fill: rgbToCssHex(color >>> 8),
          ...(opacity < 1 && { "fill-opacity": fmt(opacity) })
        }
      }
    })
}
