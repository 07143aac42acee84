import type { RendererTransform } from "../model/RendererSlide.ts"
import { emuToPixels } from "./emuToPixels.ts"
import type { Size } from "./RenderResult.ts"

/** The size of an element's own box. */
export function frameSize({ extentWidth, extentHeight }: RendererTransform): Size {
  return { width: emuToPixels(extentWidth), height: emuToPixels(extentHeight) }
}
