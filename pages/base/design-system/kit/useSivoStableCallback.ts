import { useLayoutEffect, useRef, useState } from "react"

/**
 * A function that stays the same for the life of the component and calls the latest `callback`.
 * For handlers and effects: a call during render still reaches the callback before.
 */
export function useSivoStableCallback<Arguments extends readonly unknown[], Result>(
  callback: (...args: Arguments) => Result
): (...args: Arguments) => Result {
  const latest = useRef(callback)
  useLayoutEffect(() => {
    latest.current = callback
  }, [callback])
  const [stable] = useState(
    () =>
      (...args: Arguments) =>
        latest.current(...args)
  )
  return stable
}
