const single = new Float32Array(1)
const bits = new Int32Array(single.buffer)
const FIRST_BELOW_ZERO = -(2 ** 31) + 1

/** The largest number of single precision that is not above this one. */
export function down32(value: number): number {
  const nearest = Math.fround(value)
  if (!(nearest > value)) return nearest
  single[0] = nearest
  bits[0] = nearest === 0 ? FIRST_BELOW_ZERO : bits[0]! + (nearest > 0 ? -1 : 1)
  return single[0]
}

/** The single-precision number next to this one on the side of zero. */
export function truncF32(value: number): number {
  return value < 0 ? -down32(-value) : down32(value)
}
