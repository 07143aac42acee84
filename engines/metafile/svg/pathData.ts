import { SEGMENT } from "../geometry/PathBuilder.ts"
import { fmt } from "./attributes.ts"

const decoder = new TextDecoder()
const letters = { move: 77, line: 76, curve: 67, close: 90 } as const
const SPACE = 32
const MINUS = 45
const DOT = 46
const ZERO = 48
/** Longer numbers are rare, and written the slow way. */
const SMALL = 1e6
const LONGEST_SEGMENT = 6 * 32

let text = new Uint8Array(4096)
let length = 0

/**
 * The `d` of a path whose segments come from a `PathBuilder`. Paths are most of an SVG, so their numbers go
 * into one buffer: as texts of their own they would cost several times as much.
 */
export function pathData(segs: readonly number[]): string {
  length = 0
  for (let i = 0; i < segs.length;) {
    if (length + LONGEST_SEGMENT > text.length) grow()
    const kind = segs[i]
    if (kind === SEGMENT.close) {
      text[length++] = letters.close
      i++
      continue
    }
    const end = i + (kind === SEGMENT.curve ? 7 : 3)
    // A move that another one follows shows nothing: each rectangle of a canvas ends with one.
    if (kind !== SEGMENT.move || (end < segs.length && segs[end] !== SEGMENT.move)) {
      text[length++] =
        kind === SEGMENT.move ? letters.move : kind === SEGMENT.line ? letters.line : letters.curve
      for (let at = i + 1; at < end; at++) {
        if (at > i + 1) text[length++] = SPACE
        writeNumber(segs[at]!)
      }
    }
    i = end
  }
  return decoder.decode(text.subarray(0, length))
}

function grow(): void {
  const larger = new Uint8Array(text.length * 2)
  larger.set(text)
  text = larger
}

/** As `fmt` writes it. */
function writeNumber(n: number): void {
  if (!(Math.abs(n) < SMALL)) {
    const digits = fmt(n)
    for (let i = 0; i < digits.length; i++) text[length++] = digits.charCodeAt(i)
    return
  }
  const thousandths = Math.round(n * 1000)
  if (thousandths < 0) text[length++] = MINUS
  const size = Math.abs(thousandths)
  const whole = Math.trunc(size / 1000)
  writeWhole(whole)
  let rest = size - whole * 1000
  if (rest === 0) return
  text[length++] = DOT
  for (let place = 100; rest > 0; place /= 10) {
    const digit = Math.trunc(rest / place)
    text[length++] = ZERO + digit
    rest -= digit * place
  }
}

function writeWhole(whole: number): void {
  let place = 1
  while (whole >= place * 10) place *= 10
  for (let rest = whole; place >= 1; place /= 10) {
    const digit = Math.trunc(rest / place)
    text[length++] = ZERO + digit
    rest -= digit * place
  }
}
