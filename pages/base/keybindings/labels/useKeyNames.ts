import { useCallback, useContext } from "react"
import { SivoTextsContext } from "../../design-system/index.ts"

/** Gives what says keys, such as "Ctrl K", as they stand on the keyboards of the app's language. */
export function useKeyNames(): (keys: string) => string {
  const { KeyNames: names } = useContext(SivoTextsContext).messages
  return useCallback(
    (keys) =>
      keys.replaceAll(/[A-Za-z]{3,}/g, (key) => {
        const name = typeof names === "object" && names[key]
        return typeof name === "string" ? name : key
      }),
    [names]
  )
}
