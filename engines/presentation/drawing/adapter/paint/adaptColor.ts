/*
 * Copies a colour with its alpha held between 0 and 1, so 1.2 becomes 1.
 */
import type { ResolvedColor } from "../../../../office-files/index.ts"
import type { RendererColor } from "../../model/RendererPaint.ts"

export function adaptColor({ hex, alpha }: ResolvedColor): RendererColor {
  return { hex, alpha: Math.min(1, Math.max(0, alpha)) }
}
