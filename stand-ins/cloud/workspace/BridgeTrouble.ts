/**
 * What becomes of one frame: it is lost, arrives twice, arrives after the next one, is lost together with the
 * connection, or is the last one before the connection breaks.
 */
export type FrameFate = "lost" | "doubled" | "late" | "cut" | "last"

export interface BridgeFault {
  /** By their place on the way, from 1. Only frames with a number count. */
  readonly toComputer?: Readonly<Record<number, FrameFate>>
  readonly toWorkspace?: Readonly<Record<number, FrameFate>>
  /** The next computers that come are refused with these, one each. */
  readonly refusals?: readonly number[]
  /** Nothing gets through, and nobody closes anything. */
  readonly isSilent?: boolean
}

type Direction = "toComputer" | "toWorkspace"

/** What tests want to go wrong between workspaces and computers. */
export class BridgeTrouble {
  readonly #fault: BridgeFault
  readonly #refusals: number[]
  readonly #counts = { toComputer: 0, toWorkspace: 0 }
  readonly #late: Partial<Record<Direction, () => void>> = {}

  constructor(fault: BridgeFault = {}) {
    this.#fault = fault
    this.#refusals = [...(fault.refusals ?? [])]
  }

  get isSilent(): boolean {
    return this.#fault.isSilent === true
  }

  /** The status with which a computer is sent away; undefined when it may come in. */
  refuse(): number | undefined {
    return this.#refusals.shift()
  }

  /** `deliver` may take a moment until the frame has left. */
  pass(direction: Direction, deliver: () => Promise<void> | void, cut: () => void): void {
    if (this.isSilent) return
    const fate = this.#fault[direction]?.[++this.#counts[direction]]
    if (fate === "lost") return
    if (fate === "cut") {
      cut()
      return
    }
    if (fate === "late") {
      this.#late[direction] = deliver
      return
    }
    const delivered = deliver()
    if (fate === "doubled") void deliver()
    if (fate === "last") void Promise.resolve(delivered).then(cut)
    const late = this.#late[direction]
    delete this.#late[direction]
    late?.()
  }
}
