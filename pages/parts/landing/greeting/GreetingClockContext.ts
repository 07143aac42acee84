import { createContext } from "react"

export interface GreetingClock {
  /** Milliseconds since 1970. */
  readonly epochMs: number
  /** By its IANA name, such as "Europe/Oslo". */
  readonly timeZone?: string | undefined
}

/** The user's clock, for a page that is written before it runs on the user's machine. */
export const GreetingClockContext = createContext<GreetingClock | null>(null)
