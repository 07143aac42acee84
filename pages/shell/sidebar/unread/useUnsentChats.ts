import { useEffect } from "react"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

/** Marks the rows of chats whose message has not got through. */
export function useUnsentChats(): void {
  const { session } = useAuthenticatedSession()
  useEffect(() => {
    let stop: (() => void) | undefined
    let isOver = false
    // The sidebar is drawn first.
    const idle = requestIdleCallback(async () => {
      const { followUnsentChats } = await import("./lateUnsentChats.ts")
      if (!isOver) stop = followUnsentChats(session)
    })
    return () => {
      isOver = true
      cancelIdleCallback(idle)
      stop?.()
    }
  }, [session])
}
