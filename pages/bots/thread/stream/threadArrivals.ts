import { createContext, useContext, useState } from "react"

/** Where its reader has left a thread. */
export interface ReaderSpot {
  /** The first message that was in view. */
  readonly messageId: string | null
  /** Of that message, from the top of the view, in pixels. */
  readonly top: number
  readonly scrollTop: number
}

export interface ThreadArrival {
  placement: ReaderSpot | null
  /** Up to there it was read here, whether or not the service has heard of it. */
  readTo: number | null
}

const newThreadArrival = (): ThreadArrival => ({ placement: null, readTo: null })

/** By the thread's id, for as long as a bot's page stays open. */
export const ThreadArrivalsContext = createContext<Map<string, ThreadArrival> | null>(null)

export function useThreadArrival(threadId: string | null): ThreadArrival {
  const arrivals = useContext(ThreadArrivalsContext)
  const [own] = useState(newThreadArrival)
  if (!arrivals) return own
  const id = threadId ?? ""
  const known = arrivals.get(id)
  if (known) return known
  const arrival = newThreadArrival()
  arrivals.set(id, arrival)
  return arrival
}
