import type { ComputedShape } from "../../../reading/computed/ComputedView.ts"

/**
 * PowerPoint keeps a picture of each formula for programs that can't set it. Its letters reach beyond the box of the
 * text, so the picture does, too: here the box grows around it, or the formula would be cut off.
 */
export function withWholeFormula(shape: ComputedShape): ComputedShape {
  const { fill, transform } = shape
  if (fill?.kind !== "image" || !fill.stretch || !transform || !isAlternative(shape)) return shape
  const { stretch, ...picture } = fill
  const { left, top, right, bottom } = stretch
  const width = transform.width * (1 - left - right)
  const height = transform.height * (1 - top - bottom)
  // How far the centre moves, in a box that may be turned.
  const across = ((left - right) / 2) * transform.width * (transform.flipHorizontal ? -1 : 1)
  const down = ((top - bottom) / 2) * transform.height * (transform.flipVertical ? -1 : 1)
  const angle = ((transform.rotation ?? 0) / 60000 / 180) * Math.PI
  const [sin, cos] = [Math.sin(angle), Math.cos(angle)]
  const centreX = transform.offsetX + transform.width / 2 + across * cos - down * sin
  const centreY = transform.offsetY + transform.height / 2 + across * sin + down * cos
  return {
    ...shape,
    fill: picture,
    transform: {
      ...transform,
      offsetX: Math.round(centreX - width / 2),
      offsetY: Math.round(centreY - height / 2),
      width: Math.round(width),
      height: Math.round(height)
    }
  }
}

/** Whether it stands for something that only newer programs can draw. */
function isAlternative({ sourceNode: { rawSidecars = [] } }: ComputedShape): boolean {
  return rawSidecars.some(
    ({ orderingSlot, node }) => orderingSlot === undefined && node.name === "mc:AlternateContent"
  )
}
