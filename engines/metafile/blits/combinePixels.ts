import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { affordedBrush } from "../gdi-objects/realizeBrush.ts"
import { patternOperand } from "../pixels/BrushPaint.ts"
import { combineBits } from "../pixels/rop3.ts"
import { writePixels } from "../pixels/writePixels.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { canReadBack } from "../surface/canReadBack.ts"
import { axisMap, placementOf } from "./axisMap.ts"
import type { BlitRequest } from "./executeBlit.ts"

/**
 * Combines brush, source and surface bit by bit, for operations that no surface has. `functionAt` tells the
 * number of the function for each pixel of the source, or a negative one to leave the surface as it is.
 */
export function combinePixels(
  rCtx: ReplayContext,
  { dest, source }: Pick<BlitRequest, "dest" | "source">,
  picture: DecodedPicture | null,
  functionAt: (column: number, row: number) => number
): void {
  // Without a source, any rectangle stands for it.
  const from = source.w === 0 || source.h === 0 ? { x: 0, y: 0, w: 1, h: 1 } : source
  const place = placementOf(rCtx, dest, from)
  if (!place || !canReadBack(rCtx.ctx)) return
  const { box, col, row } = axisMap(place, from)
  const pattern = patternOperand(rCtx, affordedBrush(rCtx))
  writePixels(rCtx, box, (x, y, destination) => {
    const column = col[x - box.x]!
    const line = row[y - box.y]!
    const s = picture ? texelAt(picture, column, line) : 0
    const index = functionAt(column, line)
    if (index < 0 || s < 0) return -1
    return combineBits(index, typeof pattern === "number" ? pattern : pattern(x, y), s, destination)
  })
}

/** The colour of a pixel as 0xRRGGBB, or -1 beside the picture. */
export function texelAt({ data, width, height }: DecodedPicture, x: number, y: number): number {
  if (x < 0 || y < 0 || x >= width || y >= height) return -1
  const at = (y * width + x) * 4
  return (data[at]! << 16) | (data[at + 1]! << 8) | data[at + 2]!
}
