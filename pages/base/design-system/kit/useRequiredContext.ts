import { useContext, type Context } from "react"

/** For a part that works only inside its container: outside it fails at once with `message`. */
export function useRequiredContext<Value>(context: Context<Value | null>, message: string): Value {
  const value = useContext(context)
  if (value === null) throw new Error(message)
  return value
}
