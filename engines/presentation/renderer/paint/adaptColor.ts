/*
 * Passes the colour's hex on unchanged and keeps its alpha within 0 to 1, so 1.2 becomes 1.
 */
import type { ResolvedColor } from "../../colours/ResolvedColor.ts"
import type { RendererColor } from "../RendererPaint.ts"

export function adaptColor({ hex, alpha }: ResolvedColor): RendererColor {
  return { hex, alpha: Math.min(1, Math.max(0, alpha)) }
}
