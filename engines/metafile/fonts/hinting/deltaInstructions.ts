/*
 * Shifts points or control values by small steps at single sizes. Six opcodes share one decoder,
 * forDeltas, which pops the pairs and calls back for those whose packed size equals the current
 * pixels per em. The opcodes differ in their target and in an offset of 0, 16 or 32 that extends
 * the range of sizes.
 */
import type { InstructionTable } from "./execute.ts"
import type { HintedSize } from "./HintedSize.ts"
import { TAG } from "./Zone.ts"

/** Corrections that a font makes at single sizes. */
export const deltaInstructions: InstructionTable = {
  0x5d: (size) => insDELTAP(size, 0),
  0x71: (size) => insDELTAP(size, 16),
  0x72: (size) => insDELTAP(size, 32),
  0x73: (size) => insDELTAC(size, 0),
  0x74: (size) => insDELTAC(size, 16),
  0x75: (size) => insDELTAC(size, 32)
}

function insDELTAP(size: HintedSize, offset: number): void {
  const { zp0, gs } = size
  forDeltas(size, offset, (point, step) => {
    if (!zp0.has(point)) return
    // Under ctCompat a point moves only along y, only once it is touched there, and only until
    // iupy is set.
    const isTaken =
      !size.ctCompat || (!size.iupy && gs.fvx === 0 && (zp0.tags[point]! & TAG.touchedY) !== 0)
    if (isTaken) size.move(zp0, point, step)
  })
}

function insDELTAC(size: HintedSize, offset: number): void {
  forDeltas(size, offset, (index, step) => {
    if (index >= 0 && index < size.cvt.length) size.writeCvt(index, size.readCvt(index) + step)
  })
}

/** Takes pairs of a target and an argument: four bits say at which size, four how far. */
function forDeltas(
  size: HintedSize,
  offset: number,
  act: (target: number, step: number) => void
): void {
  const { stack, gs } = size
  const ppem = size.currentPpem()
  for (let left = size.pop(); left > 0; left--) {
    // A short stack is emptied without failing; pairs already applied keep their effect.
    if (stack.length < 2) {
      stack.length = 0
      return
    }
    const target = size.pop()
    const argument = size.pop()
    if (((argument >> 4) & 15) + offset + gs.deltaBase !== ppem) continue
    const nibble = (argument & 15) - 8
    // No step is zero: nibble 7 gives -1 and 8 gives 1. With a delta shift of 3, argument 0x17
    // moves by -1 * 8 = -8.
    act(target, (nibble >= 0 ? nibble + 1 : nibble) * 2 ** (6 - gs.deltaShift))
  }
}
