import { useState } from "react"

export interface EnteredValue<Value> {
  readonly value?: Value | undefined
  /** Given by programs, which keep the value. */
  readonly onValueChange?: ((value: Value) => void) | undefined
  readonly isDisabled?: boolean | undefined
}

/** Where nobody else keeps what is entered, the input itself does. */
export function useEnteredValue<Value>({ value, onValueChange }: EnteredValue<Value>) {
  const [own, setOwn] = useState(value)
  return onValueChange ? ([value, onValueChange] as const) : ([own, setOwn] as const)
}
