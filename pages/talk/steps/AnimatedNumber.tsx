/*
 * Draws a rounded number that eases to a new value over 400 ms, with the unrounded position kept
 * in a ref beside the state.
 */
import { useEffect, useRef, useState } from "react"
import { runFrames } from "../../base/design-system/index.ts"

const DURATION_MS = 400

interface AnimatedNumberProps {
  readonly value: number
  readonly className?: string | undefined
  readonly prefix?: string | undefined
}

/** A number that runs to its new value, from wherever it is. */
export function AnimatedNumber({ value, className, prefix = "" }: AnimatedNumberProps) {
  const [shown, setShown] = useState(value)
  const position = useRef(value)
  useEffect(() => {
    // A change in mid-run starts from the position reached so far, so the number does not jump.
    const start = position.current
    if (start === value) return undefined
    return runFrames(DURATION_MS, (fraction) => {
      // Fast at first, then slower: from 0 to 1000, a fraction of 0.5 gives 1000 * (1 - 0.125) =
      // 875.
      position.current = start + (value - start) * (1 - (1 - fraction) ** 3)
      setShown(Math.round(position.current))
    })
  }, [value])
  return (
    <span className={className}>
      {prefix}
      {Math.round(shown)}
    </span>
  )
}
