import { createContext, useContext, useSyncExternalStore } from "react"

export interface JumpNumbers {
  /** By the row's id. They replace those before. */
  readonly set: (next: ReadonlyMap<string, number>) => void
  readonly numberOf: (rowId: string) => number | undefined
  /** Gives the function that removes the listener. */
  readonly subscribe: (listener: () => void) => () => void
}

export function createJumpNumbers(): JumpNumbers {
  let numbers: ReadonlyMap<string, number> = new Map()
  const listeners = new Set<() => void>()
  return {
    set(next) {
      numbers = next
      for (const listener of listeners) listener()
    },
    numberOf: (rowId) => numbers.get(rowId),
    subscribe(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    }
  }
}

/** Stands around the rows that number keys lead to. */
export const JumpNumbersContext = createContext<JumpNumbers | null>(null)

const never = () => () => {}

/** The number that leads to the row, while numbers are shown. */
export function useSidebarJumpNumber(rowId: string | undefined): number | undefined {
  const numbers = useContext(JumpNumbersContext)
  const isNumbered = numbers !== null && rowId !== undefined
  return useSyncExternalStore(isNumbered ? numbers.subscribe : never, () =>
    isNumbered ? numbers.numberOf(rowId) : undefined
  )
}
