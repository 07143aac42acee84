import { frameSize } from "../../markup/frameSize.ts"
import { type Matrix, multiplyMatrices, rotation, translation } from "../../markup/matrix.ts"
import type { Size } from "../../markup/RenderResult.ts"
import type { RendererTransform } from "../../model/RendererSlide.ts"

/**
 * Where an effect is laid out: it never flips with its shape, and turns with it only when it says so. The
 * drawing lies in this space with its top left corner at the origin.
 */
export interface EffectSpace {
  readonly size: Size
  readonly toBox: Matrix
  readonly fromBox: Matrix
}

export function effectSpace(transform: RendererTransform, turnsWithShape: boolean): EffectSpace {
  const { width, height } = frameSize(transform)
  const angle = turnsWithShape ? 0 : transform.rotation
  const turn = rotation(angle)
  const flip: Matrix = [transform.flipH ? -1 : 1, 0, 0, transform.flipV ? -1 : 1, 0, 0]
  const [cos, sin] = turn.map(Math.abs) as [number, number]
  const size = { width: width * cos + height * sin, height: width * sin + height * cos }
  return {
    size,
    toBox: multiplyMatrices(
      translation(width / 2, height / 2),
      flip,
      rotation(-angle),
      translation(-size.width / 2, -size.height / 2)
    ),
    fromBox: multiplyMatrices(
      translation(size.width / 2, size.height / 2),
      turn,
      flip,
      translation(-width / 2, -height / 2)
    )
  }
}
