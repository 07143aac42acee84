import type { CellPosition, Granularity } from "./positions.ts"

/** The longest pause between the presses of a double press. */
const CLICK_CHAIN_MS = 500
const MAX_CHAIN_COUNT = 3

/** Presses on one cell that follow each other. */
export interface ClickChain {
  readonly count: number
  /** The next press begins anew. */
  readonly consumed: boolean
  readonly lastCell: CellPosition | null
  /** By the page's high-resolution clock. */
  readonly lastAt: number
}

/** Each press of a chain selects more: by character, by word, by line, and again by character. */
export function pressClickChain(
  chain: ClickChain | null,
  cell: CellPosition,
  now: number
): { readonly chain: ClickChain; readonly granularity: Granularity } {
  const isSameCell = chain?.lastCell?.col === cell.col && chain.lastCell.row === cell.row
  const continues =
    chain !== null && isSameCell && !chain.consumed && now - chain.lastAt <= CLICK_CHAIN_MS
  const count = continues ? Math.min(chain.count + 1, MAX_CHAIN_COUNT) : 1
  const isLast = count === MAX_CHAIN_COUNT
  return {
    chain: { count, consumed: isLast, lastCell: cell, lastAt: now },
    granularity: isLast ? "line" : count === 2 ? "word" : "char"
  }
}
