import { useState, type ReactNode } from "react"
import { useIsHydrated } from "../../../base/design-system/index.ts"
import { useRefreshedDate } from "./useGreetingDate.ts"

export interface Greeting {
  readonly date: Date
  /** In [0, 1), and the same while the greeting stands: it chooses among variants. */
  readonly roll: number
}

export interface GreetingTitleProps {
  readonly children: (greeting: Greeting) => ReactNode
  /** What stands there until the page runs. */
  readonly fallbackTitle: ReactNode
}

/** A greeting that follows the time of day. */
export function GreetingTitle({ children, fallbackTitle }: GreetingTitleProps) {
  const [roll] = useState(Math.random)
  const date = useRefreshedDate()
  return useIsHydrated() ? children({ date, roll }) : fallbackTitle
}
