import { useLayoutEffect, useMemo, useRef } from "react"
import { shareEqualParts } from "#shared/helpers/values/shareEqualParts.ts"

/**
 * A value equal to `value` that keeps the objects of the render before wherever they are deeply
 * equal, so that effects and memoised children see a change only where there is one.
 */
export function useSivoStructuralSharing<Value>(value: Value): Value {
  const previous = useRef(value)
  // As a state it would draw the component without end for a value that is never equal, such as one
  // with a new function in it.
  // oxlint-disable-next-line react/refs
  const shared = useMemo(() => shareEqualParts(previous.current, value) as Value, [value])
  useLayoutEffect(() => {
    previous.current = shared
  }, [shared])
  return shared
}
