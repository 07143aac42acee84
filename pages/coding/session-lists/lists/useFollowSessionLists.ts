/*
 * Connects the service's notifications to the query cache for as long as the calling view is
 * mounted. Notifications go to a taker, and the lists are read again when the connection opens or
 * listening begins, since changes may have been missed before.
 */
import { useEffect, useState } from "react"
import { listenToNotifications, useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { readSessionListsAgain } from "./applyNotification.ts"
import { createNotificationTaker } from "./createNotificationTaker.ts"
import { useMarkNotificationsListened } from "./notificationsListened.ts"

/** Keeps all lists of sessions current while the calling view is shown. */
export function useFollowSessionLists(): void {
  const client = useCodeTRPCClient()
  const [isOpen, setIsOpen] = useState(true)
  useMarkNotificationsListened(isOpen)
  useEffect(() => {
    const taker = createNotificationTaker(queryClient)
    const stop = listenToNotifications(client, {
      onNotification: taker.take,
      onOpenChange(isOpenNow) {
        // While the connection is closed, this view no longer counts as listening, which lets
        // useReadPolicy return to eager reads.
        setIsOpen(isOpenNow)
        if (isOpenNow) readSessionListsAgain(queryClient)
      },
      // Reads under way are new enough.
      onListening: () => readSessionListsAgain(queryClient, { cancelRefetch: false })
    })
    return () => {
      stop()
      taker.stop()
    }
  }, [client])
}
