import type { RendererTransform } from "../model/RendererSlide.ts"
import { frameMatrix } from "./frameMatrix.ts"
import { type Matrix, multiplyMatrices } from "./matrix.ts"
import type { Size } from "./RenderResult.ts"

/** The slide's drawn background, for shapes that show it as if they were holes. */
export interface SlideGround {
  readonly id: string
  readonly size: Size
  /** From the frame that is being drawn to the slide. */
  readonly frame: Matrix
}

/** The same seen from a frame within the present one. */
export function withinFrame<Context extends { readonly ground?: SlideGround }>(
  context: Context,
  transform: RendererTransform
): Context {
  const { ground } = context
  if (!ground) return context
  return {
    ...context,
    ground: { ...ground, frame: multiplyMatrices(ground.frame, frameMatrix(transform)) }
  }
}
