import { useEffect, useState } from "react"

/** Longer than the time between the two presses of a double click, or between two letters. */
const quietMs = 500

/**
 * False for a moment after a question has appeared, and for as long as somebody writes on: until then a
 * press was meant for something else.
 */
export function useIsArmed(question: string): boolean {
  const [armed, setArmed] = useState<string | null>(null)
  const isArmed = armed === question
  useEffect(() => {
    if (isArmed) return undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    const wait = (): void => {
      clearTimeout(timer)
      timer = setTimeout(() => setArmed(question), quietMs)
    }
    const waitForWriter = ({ key }: KeyboardEvent): void => {
      // Whoever presses Enter again and again wants an answer.
      if (key.length === 1) wait()
    }
    wait()
    addEventListener("keydown", waitForWriter, { capture: true })
    return () => {
      clearTimeout(timer)
      removeEventListener("keydown", waitForWriter, { capture: true })
    }
  }, [isArmed, question])
  return isArmed
}
