import { hashKey } from "@tanstack/react-query"
import { useEffect } from "react"
import { procedureUtils, queryClient } from "../../service/query/index.ts"

/** Each save writes twice: what somebody has changed, and what the service has made of it. */
const TELL_DELAY_MS = 300

/**
 * Keeps the documents of a chat equal in all windows that show it: each tells of its changes, and the others
 * read them again. They go by no copy on this machine, where those of a temporary chat must not be.
 */
export function useFollowCanvasesOfWindows(chatId: string | null): void {
  useEffect(() => {
    if (chatId === null) return undefined
    const queryKey = procedureUtils.canva.all.queryKey({ chatId })
    const queryHash = hashKey(queryKey)
    // Whoever sends hears nothing of it.
    const windows = new BroadcastChannel("canvases")
    windows.addEventListener("message", ({ data }) => {
      if (data === chatId) void queryClient.invalidateQueries({ queryKey })
    })
    let telling: ReturnType<typeof setTimeout> | null = null
    const tell = (): void => {
      telling = null
      // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has no other origins
      windows.postMessage(chatId)
    }
    const unsubscribe = queryClient.getQueryCache().subscribe((event) => {
      if (event.type !== "updated" || event.query.queryHash !== queryHash) return
      if (event.action.type !== "success" || !event.action.manual) return
      if (telling !== null) clearTimeout(telling)
      telling = setTimeout(tell, TELL_DELAY_MS)
    })
    return () => {
      unsubscribe()
      if (telling !== null) {
        clearTimeout(telling)
        tell()
      }
      windows.close()
    }
  }, [chatId])
}
