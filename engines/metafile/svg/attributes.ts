import type { Matrix } from "../geometry/Matrix.ts"

/** ".001", ".002" and so on. Most of the work of an SVG is writing numbers, and whole ones are quick. */
const THOUSANDTHS = Array.from({ length: 1000 }, (_, i) => `${i / 1000}`.slice(1))
const SMALL = 1e6

/** A number as attribute text: three decimals at most, and nothing that SVG could not read. */
export function fmt(n: number): string {
  const thousandths = Math.round(n * 1000)
  if (!(Math.abs(n) < SMALL)) return Number.isFinite(n) ? `${thousandths / 1000}` : "0"
  const size = Math.abs(thousandths)
  const whole = Math.trunc(size / 1000)
  const text = `${whole}${THOUSANDTHS[size - whole * 1000]}`
  return thousandths < 0 ? `-${text}` : text
}

export function matrixAttr(m: Matrix): string {
  return `matrix(${m.map(fmt).join(" ")})`
}
