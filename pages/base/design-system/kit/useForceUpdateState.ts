import { useCallback, useMemo, useState, type Dispatch, type SetStateAction } from "react"

export type StatePair<State> = readonly [State, Dispatch<SetStateAction<State>>]

/** Like `useState`, but every call of the setter draws anew, even one that changes nothing. */
export function useForceUpdateState<State>(initialState: State | (() => State)): StatePair<State> {
  const [{ value }, setHolder] = useState(() => ({ value: applyAction(initialState, undefined) }))
  const setValue = useCallback((action: SetStateAction<State>) => {
    setHolder((holder) => ({ value: applyAction(action, holder.value) }))
  }, [])
  return useMemo(() => [value, setValue], [value, setValue])
}

/** What a setter's argument makes of the value before: it is the new value, or a function to it. */
export function applyAction<State, Before extends State | undefined>(
  action: State | ((before: Before) => State),
  before: Before
): State {
  return typeof action === "function" ? (action as (before: Before) => State)(before) : action
}
