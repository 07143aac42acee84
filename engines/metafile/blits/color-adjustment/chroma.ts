import type { ColorAdjustment } from "../../replay/ColorAdjustment.ts"

type Chroma = Pick<ColorAdjustment, "colorfulness" | "redGreenTint">

const RED = 0.299
const GREEN = 0.587
const BLUE = 0.114
/** How far a full tint moves red. */
const FULL_TINT = 0.25
const MILLION = 1e6
const STEPS = 32

/** Moves colours away from grey or towards it, and from green to red; all brightnesses stay. */
export function adjustChroma(
  [r, g, b]: readonly number[],
  { colorfulness, redGreenTint }: Chroma,
  round = (value: number) => value
): readonly [number, number, number] {
  const grey = round(round(r! * RED) + round(g! * GREEN) + round(b! * BLUE))
  const factor = 1 + colorfulness / 100
  const tint = round((redGreenTint / 100) * FULL_TINT)
  const scaled = (value: number) => round(grey + round((value - grey) * factor))
  return [scaled(r!) + tint, scaled(g!) - round((tint * RED) / GREEN), scaled(b!)]
}

const tables = new Map<string, Int8Array>()

/**
 * GDI counts in whole millionths. A colour that lies right between two steps can therefore fall to the other
 * one: for 32 steps of red, green and blue, by which step each channel differs. Null where lights change the
 * colours, since then none lies there.
 */
export function chromaTieTable(ca: ColorAdjustment): Int8Array | null {
  if (ca.illuminant !== 0 && ca.illuminant !== 6) return null
  const key = `${ca.colorfulness},${ca.redGreenTint}`
  const known = tables.get(key)
  if (known) return known
  const table = new Int8Array(STEPS ** 3 * 3)
  for (let i = 0; i < STEPS ** 3; i++) {
    const color = [i >> 10, (i >> 5) & 31, i & 31].map((step) => gridColor(step) / 255)
    const exact = adjustChroma(color, ca)
    const counted = adjustChroma(color, ca, inMillionths)
    for (const channel of [0, 1, 2] as const) {
      table[i * 3 + channel] = toByte(counted[channel]) - toByte(exact[channel])
    }
  }
  tables.set(key, table)
  return table
}

/** By which steps a colour of whole channels differs; most lie beside the grid of the table. */
export function tieOf(table: Int8Array, rgb: readonly number[], channel: number): number {
  const steps = rgb.map((value) => Math.round((value * (STEPS - 1)) / 255))
  if (rgb.some((value, index) => gridColor(steps[index]!) !== value)) return 0
  return table[((steps[0]! * STEPS + steps[1]!) * STEPS + steps[2]!) * 3 + channel]!
}

function gridColor(step: number): number {
  return Math.round((step * 255) / (STEPS - 1))
}

function inMillionths(value: number): number {
  return Math.trunc(value * MILLION) / MILLION
}

export function toByte(value: number): number {
  return Math.min(255, Math.max(0, Math.round(value * 255)))
}
