import { useEffect, useState } from "react"
import { useCodeTRPCClient } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { readSessionListsAgain } from "./applyNotification.ts"
import { createNotificationTaker } from "./createNotificationTaker.ts"
import { useMarkNotificationsListened } from "./notificationsListened.ts"

/** After a refused stream. One that was only cut off comes back by itself. */
const reopenDelayMs = 10_000

/** Keeps all lists of sessions current while the calling view is shown. */
export function useFollowSessionLists(): void {
  const client = useCodeTRPCClient()
  const [isOpen, setIsOpen] = useState(true)
  useMarkNotificationsListened(isOpen)
  useEffect(() => {
    if (!isOpen) {
      const timer = setTimeout(() => {
        setIsOpen(true)
        readSessionListsAgain(queryClient)
      }, reopenDelayMs)
      return () => clearTimeout(timer)
    }
    const taker = createNotificationTaker(queryClient)
    const stream = client.notifications.events.subscribe(
      {},
      {
        onData: ({ data }) => taker.take(data),
        onError: () => setIsOpen(false),
        onComplete: () => setIsOpen(false)
      }
    )
    return () => {
      stream.unsubscribe()
      taker.stop()
    }
  }, [client, isOpen])
}
