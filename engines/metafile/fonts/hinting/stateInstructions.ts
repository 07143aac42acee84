/*
 * Handles the instructions that change how later ones work, not the points themselves: they set
 * vectors, zones, rounding and limits, access storage and control values, and answer questions
 * about the environment. Some of this state has derived copies that must be kept in step. A change
 * of vectors therefore ends in computeFuncs, and setZones looks up the zones again after changing
 * their numbers. In ctCompat mode some storage reads give 0 whatever was stored.
 */
import type { InstructionTable } from "./execute.ts"
import { mulFix, normalize, ONE } from "./fixedPoint.ts"
import { ROUND, setSuperRound, type GraphicsState } from "./GraphicsState.ts"
import type { HintedSize } from "./HintedSize.ts"

const DIAGONAL_PERIOD = 0x2d41
const FOREVER = 0xff

/** Vectors, reference points, zones, rounding, control values and storage. */
export const stateInstructions: InstructionTable = {
  // The two flags say which vectors are set: first the projection vector, then the freedom vector.
  0x00: (size) => setVectors(size, [0, ONE], true, true),
  0x01: (size) => setVectors(size, [ONE, 0], true, true),
  0x02: (size) => setVectors(size, [0, ONE], true, false),
  0x03: (size) => setVectors(size, [ONE, 0], true, false),
  0x04: (size) => setVectors(size, [0, ONE], false, true),
  0x05: (size) => setVectors(size, [ONE, 0], false, true),
  0x06: (size, opcode) => setVectors(size, vectorToLine(size, opcode), true, false),
  0x07: (size, opcode) => setVectors(size, vectorToLine(size, opcode), true, false),
  0x08: (size, opcode) => setVectors(size, vectorToLine(size, opcode), false, true),
  0x09: (size, opcode) => setVectors(size, vectorToLine(size, opcode), false, true),
  0x0a: (size) => setVectors(size, vectorFromStack(size), true, false),
  0x0b: (size) => setVectors(size, vectorFromStack(size), false, true),
  0x0c: (size) => pushVector(size, size.gs.pvx, size.gs.pvy),
  0x0d: (size) => pushVector(size, size.gs.fvx, size.gs.fvy),
  0x0e: (size) => {
    const { gs } = size
    gs.fvx = gs.pvx
    gs.fvy = gs.pvy
    gs.fvIsPv = true
    size.computeFuncs()
  },
  0x86: insSDPVTL,
  0x87: insSDPVTL,

  0x10: (size) => setNumber(size, "rp0"),
  0x11: (size) => setNumber(size, "rp1"),
  0x12: (size) => setNumber(size, "rp2"),
  0x13: (size) => setZones(size, size.pop(), ["gep0"]),
  0x14: (size) => setZones(size, size.pop(), ["gep1"]),
  0x15: (size) => setZones(size, size.pop(), ["gep2"]),
  0x16: (size) => setZones(size, size.pop(), ["gep0", "gep1", "gep2"]),
  0x17: (size) => {
    // Zero and negative counts become 1, and larger ones stop at 65,535.
    size.gs.loop = Math.min(0xffff, Math.max(1, size.pop()))
  },

  0x18: (size) => setRound(size, ROUND.toGrid),
  0x19: (size) => setRound(size, ROUND.toHalfGrid),
  0x3d: (size) => setRound(size, ROUND.toDoubleGrid),
  0x7a: (size) => setRound(size, ROUND.off),
  0x7c: (size) => setRound(size, ROUND.upToGrid),
  0x7d: (size) => setRound(size, ROUND.downToGrid),
  0x76: (size) => setSuperRound(size.gs, ONE, size.pop()),
  0x77: (size) => setSuperRound(size.gs, DIAGONAL_PERIOD, size.pop()),

  0x1a: (size) => setNumber(size, "minDist"),
  0x1d: (size) => setNumber(size, "cvtCutIn"),
  0x1e: (size) => setNumber(size, "swCutIn"),
  0x1f: (size) => {
    // The width comes in font units and is scaled like the control values that 0x70 writes.
    size.gs.swValue = mulFix(size.pop(), size.cvtScale)
  },
  0x4d: (size) => {
    size.gs.autoFlip = true
  },
  0x4e: (size) => {
    size.gs.autoFlip = false
  },
  0x5e: (size) => setNumber(size, "deltaBase"),
  0x5f: (size) => {
    // The shift is held between 0 and 6, so a larger request such as 9 acts as 6.
    size.gs.deltaShift = Math.min(6, Math.max(0, size.pop()))
  },

  0x42: (size) => {
    // The value lies above its place. A write outside the storage is dropped, but both operands
    // are used up.
    const value = size.pop()
    const place = size.pop()
    if (place >= 0 && place < size.storage.length) size.storage[place] = value
  },
  0x43: (size) => {
    const place = size.pop()
    // A place outside the storage reads as 0.
    size.push(ctBypassStorage(size, place) ? 0 : (size.storage[place] ?? 0))
  },
  0x44: (size) => {
    const value = size.pop()
    // The value is popped first, then the place as the first argument. It is passed on unscaled,
    // whereas 0x70 converts from font units.
    size.writeCvt(size.pop(), value)
  },
  0x45: (size) => size.push(size.readCvt(size.pop())),
  0x70: (size) => {
    const value = mulFix(size.pop(), size.cvtScale)
    const place = size.pop()
    if (place >= 0 && place < size.cvt.length) size.cvt[place] = value
  },

  0x4b: (size) => size.push(size.currentPpem()),
  0x4c: (size) => size.push(size.currentPpem()),
  // Left over from the time when fonts were debugged on the machine itself.
  0x4f: (size) => size.pop(),
  // The operand has no effect here, but it must leave the stack so that the next instruction finds
  // its own.
  0x7e: (size) => size.pop(),
  0x7f: (size) => size.pop(),

  0x85: scanControl,
  0x8d: (size) => {
    size.gs.scanType = size.pop()
    size.gs.scanSet = true
  },
  0x88: (size) => size.push(information(size, size.pop())),
  0x8e: instructionControl
}

type Vector = readonly [x: number, y: number]

function setVectors(size: HintedSize, [x, y]: Vector, projects: boolean, frees: boolean): void {
  const { gs } = size
  // The dual vector follows the projection vector here; only insSDPVTL lets the two differ.
  if (projects) {
    gs.pvx = x
    gs.pvy = y
    gs.dvx = x
    gs.dvy = y
  }
  if (frees) {
    gs.fvx = x
    gs.fvy = y
  }
  // This holds only when both are set together. Vectors that become equal through separate
  // instructions leave it false.
  gs.fvIsPv = projects && frees
  size.computeFuncs()
}

function vectorFromStack(size: HintedSize): Vector {
  // The y part lies on top. The shifts keep the low 16 bits with their sign, so 0xC000 becomes
  // -16384.
  const y = (size.pop() << 16) >> 16
  const x = (size.pop() << 16) >> 16
  return normalize(x, y) ?? [ONE, 0]
}

function pushVector(size: HintedSize, x: number, y: number): void {
  // With y on top, vectorFromStack can read the pair back.
  size.push(x)
  size.push(y)
}

/** Along a line or, by the opcode, at right angles to it. */
function vectorToLine(size: HintedSize, opcode: number): Vector {
  const { zp1, zp2, gs } = size
  const p1 = size.pop()
  const p2 = size.pop()
  // Without both points the vector in force is returned, the projection vector for opcodes below
  // 0x08 and else the freedom vector, so setVectors writes back what was there.
  if (!zp2.has(p1) || !zp1.has(p2)) return opcode < 0x08 ? [gs.pvx, gs.pvy] : [gs.fvx, gs.fvy]
  return turned(zp1.curX[p2]! - zp2.curX[p1]!, zp1.curY[p2]! - zp2.curY[p1]!, opcode)
}

function turned(x: number, y: number, opcode: number): Vector {
  // An odd opcode turns the line a quarter counterclockwise: (64, 0) becomes (0, 64), which gives
  // the y axis.
  const unit = opcode & 1 ? normalize(-y, x) : normalize(x, y)
  return unit ?? [ONE, 0]
}

/** The dual vector follows the original outline, the projection vector the fitted one. */
function insSDPVTL(size: HintedSize, opcode: number): void {
  const { gs, zp1, zp2 } = size
  const p1 = size.pop()
  const p2 = size.pop()
  if (!zp2.has(p1) || !zp1.has(p2)) return
  // Both vectors join the same two points. They differ once fitting has moved one point against
  // the other across the line.
  const dual = turned(zp1.orgX[p2]! - zp2.orgX[p1]!, zp1.orgY[p2]! - zp2.orgY[p1]!, opcode)
  const projection = turned(zp1.curX[p2]! - zp2.curX[p1]!, zp1.curY[p2]! - zp2.curY[p1]!, opcode)
  gs.dvx = dual[0]
  gs.dvy = dual[1]
  gs.pvx = projection[0]
  gs.pvy = projection[1]
  // The freedom vector stays as it was, so it can no longer be taken for the projection vector.
  gs.fvIsPv = false
  size.computeFuncs()
}

/**
 * Keeps only the fields that hold numbers, so that setNumber cannot be given a switch such as
 * autoFlip.
 */
type NumberOfState = {
  [Key in keyof GraphicsState]: GraphicsState[Key] extends number ? Key : never
}[keyof GraphicsState]

function setNumber(size: HintedSize, field: NumberOfState): void {
  size.gs[field] = size.pop()
}

function setRound(size: HintedSize, state: number): void {
  size.gs.roundState = state
}

function setZones(
  size: HintedSize,
  zone: number,
  pointers: readonly ("gep0" | "gep1" | "gep2")[]
): void {
  // Any other number leaves the zones and their numbers unchanged.
  if (zone !== 0 && zone !== 1) return
  for (const pointer of pointers) size.gs[pointer] = zone
  // Other instructions use the zone and its number side by side, so both have to change together.
  size.zp0 = size.zoneOf(size.gs.gep0)
  size.zp1 = size.zoneOf(size.gs.gep1)
  size.zp2 = size.zoneOf(size.gs.gep2)
}

/** How some functions begin that move corners after the outline is done, by the place they ask. */
const cornerFunctions = new Map<number, readonly (readonly number[])[]>([
  [22, [[0xb0, 0x16, 0x43, 0x58]]],
  [
    24,
    [
      [0x01, 0xb0, 0x18, 0x43, 0x58],
      [0x01, 0x18, 0xb0, 0x18, 0x43, 0x58]
    ]
  ]
])
const SMALL_SIZE_TEST = 8

/** Whether a place reads as 0, so that fonts leave out what only black and white needs. */
function ctBypassStorage(size: HintedSize, place: number): boolean {
  if (!size.ctCompat) return false
  if (place === SMALL_SIZE_TEST) return true
  // The innermost call decides; outside a function only the small size test reads as 0.
  const running = size.frames.at(-1)?.definition
  if (!running) return false
  const starts = cornerFunctions.get(place) ?? []
  // The bytes are compared from the function's first one. For place 22 they push 22, read that
  // storage and test it, so the 0 makes the function skip what the test guards.
  return starts.some((start) => start.every((byte, i) => running.code[running.start + i] === byte))
}

/** Whether thin parts that fall between the pixels are drawn all the same, by the size. */
function scanControl(size: HintedSize): void {
  const { gs, stretched, options } = size
  const value = size.pop()
  // The low byte is a size limit, with 0 for off and 255 for on at any size. In between, the
  // higher bits choose the conditions.
  const limit = value & 0xff
  gs.scanSet = true
  if (limit === 0) gs.scanControl = false
  else if (limit === FOREVER) gs.scanControl = true
  else {
    const isSmall = size.currentPpem() <= limit
    const rotated = options.rotated === true
    if (value & 0x100 && isSmall) gs.scanControl = true
    if (value & 0x200 && rotated) gs.scanControl = true
    if (value & 0x400 && stretched) gs.scanControl = true
    // The tests that switch off come last and win. With 0x1114 at 12 pixels per em, unrotated, the
    // limit 20 switches it on and 0x1000 switches it off again. If no test applies, the old
    // setting stays.
    if (value & 0x800 && !isSmall) gs.scanControl = false
    if (value & 0x1000 && !rotated) gs.scanControl = false
    if (value & 0x2000 && !stretched) gs.scanControl = false
  }
}

/** What a program asks of the machine that runs it: the bits of the question are answered further up. */
function information({ options, stretched }: HintedSize, question: number): number {
  const { version, grayscale, rotated } = options
  const isClearType = version >= 37 && !grayscale
  // The version fills the low bits, and each other answer sits seven bits above its question.
  // Asking 0x41 of version 40 with isClearType true gives 0x2028.
  let answer = question & 1 ? version : 0
  if (question & 0x02 && rotated) answer |= 0x100
  if (question & 0x04 && stretched) answer |= 0x200
  if (question & 0x20 && grayscale) answer |= 0x1000
  if (question & 0x40 && isClearType) answer |= 0x2000
  // Letters keep the widths that they have in black and white.
  if (question & 0x80 && isClearType) answer |= 0x4000
  return answer
}

function instructionControl(size: HintedSize): void {
  const selector = size.pop()
  const value = size.pop()
  if (selector < 1 || selector > 3) return
  // Selectors 1, 2 and 3 stand for the bits 1, 2 and 4. The value must be 0 or that very bit, so
  // selector 3 takes only 0 or 4.
  const flag = 1 << (selector - 1)
  if (value !== 0 && value !== flag) return
  // A glyph may only choose how it is smoothed.
  if (!size.inPrep && selector !== 3) return
  // The bit is cleared first, so that a value of 0 switches it off and the other bits stay.
  size.gs.instructControl = (size.gs.instructControl & ~flag) | value
}
