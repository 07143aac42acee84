const TRIG_STEP = Math.PI / 64
const NODES = 130
const QUARTER = 32
const atQuarters = [1, 0, -1, 0, 1]

/** Cosine and sine at every 64th of a half turn, exact where they are whole. */
const POLYGON_NODES = {
  cos: Float32Array.from({ length: NODES }, (_, k) =>
    k % QUARTER === 0 ? atQuarters[k / QUARTER]! : Math.cos(k * TRIG_STEP)
  ),
  sin: Float32Array.from({ length: NODES }, (_, k) =>
    k % QUARTER === 0 ? -atQuarters[(k / QUARTER + 1) % 4]! || 0 : Math.sin(k * TRIG_STEP)
  )
}

/** Cosine and sine from a table, as GDI has them; the same on every platform. */
export function polygonTrig(angle: number): { readonly cos: number; readonly sin: number } {
  const turn = 2 * Math.PI
  const reduced = ((angle % turn) + turn) % turn
  const x = Math.fround(reduced / TRIG_STEP)
  const i = Math.min(127, Math.floor(x))
  const f = x - i
  const { cos, sin } = POLYGON_NODES
  return {
    cos: cos[i]! * (1 - f) + cos[i + 1]! * f,
    sin: sin[i]! * (1 - f) + sin[i + 1]! * f
  }
}

const ATAN_STEPS = 64
const ATAN_NODES = Float32Array.from({ length: ATAN_STEPS + 2 }, (_, k) =>
  Math.atan(k / ATAN_STEPS)
)

/** The angle of a vector in radians, from 0 to a whole turn. */
export function approximateArcAngle(x: number, y: number): number {
  if (x === 0 && y === 0) return 0
  const ax = Math.abs(x)
  const ay = Math.abs(y)
  const a =
    ay <= ax
      ? interpolatedAtan(Math.fround(ay / ax))
      : Math.PI / 2 - interpolatedAtan(Math.fround(ax / ay))
  if (x >= 0) return y >= 0 ? a : 2 * Math.PI - a
  return y >= 0 ? Math.PI - a : Math.PI + a
}

/** For ratios from 0 to 1. */
function interpolatedAtan(ratio: number): number {
  const x = ratio * ATAN_STEPS
  const i = Math.floor(x)
  const f = x - i
  return ATAN_NODES[i]! * (1 - f) + ATAN_NODES[i + 1]! * f
}
