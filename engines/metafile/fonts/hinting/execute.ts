/*
 * Runs font programs in one loop that reads the opcode at size.ip and looks up its handler in a
 * table merged from the instruction modules and the flow handlers here. Opcodes without a handler
 * fall back to those that the program defined itself. Calls do not nest in TypeScript: call pushes
 * a frame and redirects code and ip, the same loop carries on in the body, and endFunction repeats
 * the body or restores the caller. Broken flow and exceeded limits throw HintingFailure.
 */
import { deltaInstructions } from "./deltaInstructions.ts"
import type { CallFrame, FunctionDefinition, HintedSize } from "./HintedSize.ts"
import { pointInstructions } from "./pointInstructions.ts"
import { shiftInstructions } from "./shiftInstructions.ts"
import { stackInstructions } from "./stackInstructions.ts"
import { stateInstructions } from "./stateInstructions.ts"

/** Ends a program that is broken or does not end by itself. */
export class HintingFailure extends Error {}

type Instruction = (size: HintedSize, opcode: number) => void
export type InstructionTable = Readonly<Partial<Record<number, Instruction>>>

const OP = {
  else: 0x1b,
  jmpr: 0x1c,
  loopCall: 0x2a,
  call: 0x2b,
  fdef: 0x2c,
  endf: 0x2d,
  npushb: 0x40,
  npushw: 0x41,
  if: 0x58,
  eif: 0x59,
  jrot: 0x78,
  jrof: 0x79,
  idef: 0x89,
  pushb: 0xb0,
  pushw: 0xb8,
  mdrp: 0xc0
} as const

const MOST_INSTRUCTIONS = 500_000
const DEEPEST_CALL = 64
const DEEPEST_STACK = 10_000

/** Runs the program from its place on. */
export function execute(size: HintedSize): void {
  for (let count = 0; size.ip < size.code.length; count++) {
    // The count includes the instructions of called functions. The stack is measured between
    // instructions, so a single one may overshoot the limit until the next turn.
    if (count > MOST_INSTRUCTIONS || size.stack.length > DEEPEST_STACK) throw new HintingFailure()
    const opcode = size.code[size.ip]!
    const instruction = instructions[opcode]
    if (instruction) {
      // First, so that jumps can count from where they stand.
      size.ip++
      instruction(size, opcode)
    } else {
      // The table comes first, so a definition for an opcode that it already holds is not
      // consulted here.
      const definition = size.instructions.get(opcode)
      if (!definition) throw new HintingFailure()
      size.ip++
      call(size, definition, 1)
    }
  }
}

const flowInstructions: InstructionTable = {
  [OP.npushb]: (size) => {
    // Operands beyond the end of the code read as 0, and an ip past the end then stops the loop.
    const count = size.code[size.ip++] ?? 0
    for (let i = 0; i < count; i++) size.push(size.code[size.ip++] ?? 0)
  },
  [OP.npushw]: (size) => {
    const count = size.code[size.ip++] ?? 0
    for (let i = 0; i < count; i++) pushWord(size)
  },
  ...Object.fromEntries(
    Array.from({ length: 8 }, (_, more) => [
      OP.pushb + more,
      (size: HintedSize) => {
        for (let i = 0; i <= more; i++) size.push(size.code[size.ip++] ?? 0)
      }
    ])
  ),
  ...Object.fromEntries(
    Array.from({ length: 8 }, (_, more) => [
      OP.pushw + more,
      (size: HintedSize) => {
        for (let i = 0; i <= more; i++) pushWord(size)
      }
    ])
  ),
  [OP.if]: (size) => {
    if (size.pop() === 0) skipBranch(size, true)
  },
  // Met by running on from a taken branch, so the other half is skipped; a failed condition
  // resumes behind its else.
  [OP.else]: (size) => skipBranch(size, false),
  [OP.eif]: () => {},
  [OP.jmpr]: (size) => jump(size, size.pop()),
  [OP.jrot]: (size) => {
    // Both values are popped even if no jump follows, which keeps the stack the same on either
    // path.
    const condition = size.pop()
    const offset = size.pop()
    if (condition !== 0) jump(size, offset)
  },
  [OP.jrof]: (size) => {
    const condition = size.pop()
    const offset = size.pop()
    if (condition === 0) jump(size, offset)
  },
  [OP.fdef]: (size) => define(size, size.functions),
  [OP.idef]: (size) => define(size, size.instructions),
  [OP.endf]: endFunction,
  [OP.call]: (size) => call(size, functionOf(size), 1),
  [OP.loopCall]: (size) => {
    // The function number lies above the count, and an unknown function fails even for a count of
    // 0.
    const definition = functionOf(size)
    const times = size.pop()
    if (times > 0) call(size, definition, times)
  }
}

function pushWord(size: HintedSize): void {
  const high = size.code[size.ip++] ?? 0
  const low = size.code[size.ip++] ?? 0
  // The shift up and back extends the sign: bytes 0xff and 0xfd make 0xfffd, which becomes -3.
  size.push((((high << 8) | low) << 16) >> 16)
}

/** Offsets count from the jump itself, which lies one byte back. */
function jump(size: HintedSize, offset: number): void {
  // With the jump at 7, ip is already 8, so an offset of -3 leads to 4. A target past the end is
  // accepted and ends the loop.
  if (offset === 0 || size.ip - 1 + offset < 0) throw new HintingFailure()
  size.ip += offset - 1
}

/** To the end of the branch or, for a condition that failed, into its other half. */
function skipBranch(size: HintedSize, stopsAtElse: boolean): void {
  const { code } = size
  for (let depth = 1; size.ip < code.length;) {
    const opcode = code[size.ip]!
    // Steps over whole instructions, since pushed data may contain bytes that look like an if or
    // eif.
    size.ip += insLength(code, size.ip)
    if (opcode === OP.if) depth++
    else if (opcode === OP.eif) depth--
    if (depth === 0 || (depth === 1 && stopsAtElse && opcode === OP.else)) return
  }
  throw new HintingFailure()
}

function define(size: HintedSize, definitions: Map<number, FunctionDefinition>): void {
  const { code } = size
  // Only the code array and the start of the body are kept; the body is skipped now and runs when
  // called. A number defined again replaces the earlier entry.
  definitions.set(size.pop(), { code, start: size.ip })
  while (size.ip < code.length) {
    const opcode = code[size.ip]!
    size.ip += insLength(code, size.ip)
    if (opcode === OP.endf) return
  }
  throw new HintingFailure()
}

function functionOf(size: HintedSize): FunctionDefinition {
  const definition = size.functions.get(size.pop())
  if (!definition) throw new HintingFailure()
  return definition
}

function call(size: HintedSize, definition: FunctionDefinition, times: number): void {
  if (size.frames.length >= DEEPEST_CALL) throw new HintingFailure()
  // The ip already stands behind the calling instruction, so it serves as the return place
  // unchanged.
  const frame: CallFrame = { definition, returnTo: { code: size.code, ip: size.ip }, times }
  size.frames.push(frame)
  size.code = definition.code
  size.ip = definition.start
}

function endFunction(size: HintedSize): void {
  const frame = size.frames.at(-1)
  if (!frame) throw new HintingFailure()
  // A frame with times 3 reaches endf with 2, then 1 left and starts over; at 0 it returns to the
  // caller.
  if (--frame.times > 0) {
    size.ip = frame.definition.start
    return
  }
  size.frames.pop()
  size.code = frame.returnTo.code
  size.ip = frame.returnTo.ip
}

/** Bytes of the instruction at `ip` with the values that it pushes. */
function insLength(code: Uint8Array, ip: number): number {
  const opcode = code[ip]!
  if (opcode === OP.npushb) return 2 + (code[ip + 1] ?? 0)
  if (opcode === OP.npushw) return 2 + 2 * (code[ip + 1] ?? 0)
  // The low bits hold the count less one: 0xb1 pushes two bytes and is 2 + 1 = 3 bytes long.
  if (opcode >= OP.pushb && opcode < OP.pushw) return 2 + opcode - OP.pushb
  if (opcode >= OP.pushw && opcode < OP.mdrp) return 1 + 2 * (opcode - OP.pushw + 1)
  return 1
}

/**
 * Has to stay below flowInstructions, because the spread reads that constant while the module
 * loads. For an opcode in two tables the later spread wins.
 */
const instructions: InstructionTable = {
  ...stackInstructions,
  ...stateInstructions,
  ...pointInstructions,
  ...shiftInstructions,
  ...deltaInstructions,
  ...flowInstructions
}
