/** A scale is the drawn width by the picture's own. */
const MIN_SCALE = 0.1
const MAX_SCALE = 32
/** A notch of a mouse is far more than two fingers on a pad tell at once. */
const MAX_WHEEL_ZOOM_DELTA = 24
const WHEEL_ZOOM_SPEED = 0.01

/** A picture that is smaller than the smallest scale already stays as small as it is. */
export const limitScale = (scale: number, current: number): number =>
  Math.min(MAX_SCALE, Math.max(Math.min(MIN_SCALE, current), scale))

/** The same step of the wheel always zooms by the same factor. */
export function wheelScale(current: number, deltaY: number): number {
  const step = Math.max(-MAX_WHEEL_ZOOM_DELTA, Math.min(MAX_WHEEL_ZOOM_DELTA, deltaY))
  return limitScale(current * Math.exp(-step * WHEEL_ZOOM_SPEED), current)
}
