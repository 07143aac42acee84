/*
 * Maps opcodes to small handlers that reorder, compare, calculate and round the values on the
 * interpreter's stack. Plain functions are wrapped by binary and unary, which pop the operands and
 * push one result. Distances count 64 to the pixel, which is why products and quotients are
 * corrected by 64, and truth is pushed as 1 or 0.
 */
import type { InstructionTable } from "./execute.ts"
import { mulDiv } from "./fixedPoint.ts"
import { roundDistance } from "./GraphicsState.ts"
import type { HintedSize } from "./HintedSize.ts"

type Operation = (a: number, b: number) => number

const binary = (operation: Operation) => (size: HintedSize) => {
  // The top value is the second operand: with 5 below 3, a subtraction gives 2.
  const b = size.pop()
  const a = size.pop()
  size.push(operation(a, b))
}
const unary = (operation: (value: number) => number) => (size: HintedSize) =>
  size.push(operation(size.pop()))
const round = (size: HintedSize) => size.push(roundDistance(size.gs, size.pop()))
// No device of ours has a colour of its own, so distances need no compensation.
const keep = () => {}

/** The stack, arithmetic and comparisons. */
export const stackInstructions: InstructionTable = {
  0x20: (size) => {
    const top = size.pop()
    size.push(top)
    size.push(top)
  },
  0x21: (size) => size.pop(),
  0x22: (size) => {
    size.stack.length = 0
  },
  0x23: (size) => {
    const top = size.pop()
    const below = size.pop()
    size.push(top)
    size.push(below)
  },
  0x24: (size) => size.push(size.stack.length),
  0x25: (size) => {
    // Places count from 1 at the top once the place itself is popped. One outside the stack, 0
    // included, pushes 0.
    const place = size.pop()
    size.push(size.stack[size.stack.length - place] ?? 0)
  },
  0x26: (size) => {
    // The length is read before the pop and so still includes the place itself. From 7, 8, 9 and
    // place 2 this gives 4 - 1 - 2 = 1, and the stack becomes 7, 9, 8. A place out of range moves
    // nothing.
    const place = size.stack.length - 1 - size.pop()
    if (place >= 0 && place < size.stack.length) size.push(size.stack.splice(place, 1)[0]!)
  },
  0x8a: (size) => {
    // The third value comes to the top: 1, 2, 3 becomes 2, 3, 1.
    const a = size.pop()
    const b = size.pop()
    const c = size.pop()
    size.push(b)
    size.push(a)
    size.push(c)
  },

  0x50: binary((a, b) => (a < b ? 1 : 0)),
  0x51: binary((a, b) => (a <= b ? 1 : 0)),
  0x52: binary((a, b) => (a > b ? 1 : 0)),
  0x53: binary((a, b) => (a >= b ? 1 : 0)),
  0x54: binary((a, b) => (a === b ? 1 : 0)),
  0x55: binary((a, b) => (a === b ? 0 : 1)),
  // The low seven bits tell odd from even whole pixels, below zero as well: a distance rounded to
  // 64 or -64 leaves 64 and is odd, one rounded to 128 leaves 0.
  0x56: (size) => size.push((roundDistance(size.gs, size.pop()) & 127) === 64 ? 1 : 0),
  0x57: (size) => size.push((roundDistance(size.gs, size.pop()) & 127) === 0 ? 1 : 0),
  0x5a: binary((a, b) => (a !== 0 && b !== 0 ? 1 : 0)),
  0x5b: binary((a, b) => (a !== 0 || b !== 0 ? 1 : 0)),
  0x5c: unary((value) => (value === 0 ? 1 : 0)),

  0x60: binary((a, b) => a + b),
  0x61: binary((a, b) => a - b),
  0x62: binary((a, b) => (b === 0 ? 0 : Math.trunc((a * 64) / b))),
  0x63: binary((a, b) => mulDiv(a, b, 64)),
  0x64: unary(Math.abs),
  0x65: unary((value) => -value),
  0x66: unary((value) => value & ~63),
  0x67: unary((value) => (value + 63) & ~63),
  0x8b: binary(Math.max),
  0x8c: binary(Math.min),

  0x68: round,
  0x69: round,
  0x6a: round,
  0x6b: round,
  0x6c: keep,
  0x6d: keep,
  0x6e: keep,
  0x6f: keep
}
