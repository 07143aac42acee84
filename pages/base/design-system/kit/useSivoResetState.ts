import { useCallback, useState, type SetStateAction } from "react"
import { applyAction, type StatePair } from "./useForceUpdateState.ts"

/**
 * State that returns to its initial value whenever the dependencies change, and does so in the very
 * drawing that brings the change.
 */
export function useSivoResetState<State>(
  initialState: State | (() => State),
  dependencies: readonly unknown[]
): StatePair<State> {
  const [held, setHeld] = useState(() => start(initialState, dependencies))
  let current = held
  if (!haveSameItems(held.dependencies, dependencies)) {
    current = start(initialState, dependencies)
    setHeld(current)
  }
  const setValue = useCallback((action: SetStateAction<State>) => {
    setHeld(({ value, dependencies }) => ({ value: applyAction(action, value), dependencies }))
  }, [])
  return [current.value, setValue]
}

function start<State>(initialState: State | (() => State), dependencies: readonly unknown[]) {
  return { value: applyAction(initialState, undefined), dependencies }
}

function haveSameItems(one: readonly unknown[], other: readonly unknown[]): boolean {
  return one.length === other.length && one.every((item, index) => Object.is(item, other[index]))
}
