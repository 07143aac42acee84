import { createContext, useContext, useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"

export interface JumpNumbers {
  /** By the row's id. They replace those before. */
  readonly set: (next: ReadonlyMap<string, number>) => void
  readonly numberOf: (rowId: string) => number | undefined
  /** Gives the function that removes the listener. */
  readonly subscribe: (listener: () => void) => () => void
}

export function createJumpNumbers(): JumpNumbers {
  let numbers: ReadonlyMap<string, number> = new Map()
  const listeners = new Listeners()
  return {
    set(next) {
      numbers = next
      listeners.tell()
    },
    numberOf: (rowId) => numbers.get(rowId),
    subscribe: listeners.subscribe
  }
}

/** Stands around the rows that number keys lead to. */
export const JumpNumbersContext = createContext<JumpNumbers | null>(null)

/** The number that leads to the row, while numbers are shown. */
export function useSidebarJumpNumber(rowId: string | undefined): number | undefined {
  const numbers = useContext(JumpNumbersContext)
  const isNumbered = numbers !== null && rowId !== undefined
  return useSyncExternalStore(isNumbered ? numbers.subscribe : hearNothing, () =>
    isNumbered ? numbers.numberOf(rowId) : undefined
  )
}
