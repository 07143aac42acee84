/** The numbers below 256 in some order, twice, so that a sum of two needs no remainder. */
export function buildPermutationTable(random: () => number): Uint8Array {
  const table = new Uint8Array(512)
  for (let i = 0; i < 256; i++) table[i] = i
  for (let i = 0; i < 255; i++) {
    const other = i + Math.floor(random() * (256 - i))
    const value = table[i]!
    table[i] = table[other]!
    table[other] = value
  }
  table.copyWithin(256, 0, 256)
  return table
}

/** Smooth noise from -1 to 1 along both axes. Whole numbers give 0. */
export function createNoise(table: Uint8Array): (x: number, y: number) => number {
  return (x, y) => {
    const left = Math.floor(x)
    const top = Math.floor(y)
    const [dx, dy] = [x - left, y - top]
    const slopeAt = (column: number, row: number): number => {
      const hash = table[table[(left + column) & 255]! + ((top + row) & 255)]!
      const [toX, toY] = [dx - column, dy - row]
      return (hash & 1 ? toX : -toX) + (hash & 2 ? toY : -toY)
    }
    const along = fade(dx)
    return mix(
      mix(slopeAt(0, 0), slopeAt(1, 0), along),
      mix(slopeAt(0, 1), slopeAt(1, 1), along),
      fade(dy)
    )
  }
}

const fade = (t: number): number => t ** 3 * (t * (t * 6 - 15) + 10)
const mix = (a: number, b: number, t: number): number => a + t * (b - a)
