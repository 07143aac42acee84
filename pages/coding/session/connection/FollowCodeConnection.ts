/*
 * Turns two signals, the browser's online flag and the desktop's word on the code service, into
 * one status and writes it to the page store whenever it changes. It draws nothing and follows
 * them only while it is mounted.
 */
import { useEffect, useSyncExternalStore } from "react"
import { useHasLastedFor } from "../../../base/wake/index.ts"
import { setCodeConnectionStatus } from "./codeConnection.ts"
import { useIsCodeCloudReachable } from "./useIsCodeCloudReachable.ts"

/** One lost answer is no trouble yet. In milliseconds. */
const UNNOTICED_MS = 3000

/** Keeps what the pages know of the connection. */
export function FollowCodeConnection(): null {
  const isOffline = useHasLastedFor(!useIsBrowserOnline(), UNNOTICED_MS)
  const isUnreachable = useHasLastedFor(!useIsCodeCloudReachable(), UNNOTICED_MS)
  // Without a network the service is out of reach too, so offline wins when both hold.
  const status = isOffline ? "offline" : isUnreachable ? "unreachable" : "online"
  useEffect(() => setCodeConnectionStatus(status), [status])
  return null
}

const useIsBrowserOnline = (): boolean => useSyncExternalStore(subscribe, () => navigator.onLine)

function subscribe(listener: () => void): () => void {
  addEventListener("online", listener)
  addEventListener("offline", listener)
  return () => {
    removeEventListener("online", listener)
    removeEventListener("offline", listener)
  }
}
