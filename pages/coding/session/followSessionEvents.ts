import { extractProcedureErrorDetails } from "../../service/query/index.ts"
import type { ConnectionState, SessionDebugStore, SessionEvent } from "./SessionDebugStore.ts"
import type { SessionSubscriptionController } from "./SessionSubscriptionController.ts"

interface StreamCallbacks {
  readonly onStarted: () => void
  readonly onData: (event: SessionEvent) => void
  readonly onError: (error: unknown) => void
  readonly onConnectionStateChange: (state: ConnectionState) => void
}

/** Subscribes to the events of a session, the whole state first unless it goes on after an event. */
export type OpenSessionStream = (
  input: { readonly sessionId: string; readonly lastEventId: string | null },
  callbacks: StreamCallbacks
) => { readonly unsubscribe: () => void }

export interface FollowOptions {
  readonly controller: SessionSubscriptionController
  readonly debugStore: SessionDebugStore
  readonly open: OpenSessionStream
  /** There is no such session any more. */
  readonly onNotFound: () => void
}

/** Keeps one stream of the session open, as its controller wants it. Gives the function that ends it. */
export function followSessionEvents({
  controller,
  debugStore,
  open,
  onNotFound
}: FollowOptions): () => void {
  let generation = 0
  let close: (() => void) | null = null

  const start = (): void => {
    close?.()
    const own = ++generation
    const streamInputId = String(own)
    const lastEventId = controller.beginStream()
    debugStore.recordSubscriptionStart(streamInputId, lastEventId)
    /** A stream that was closed may still have something to say. */
    const isActive = (callback: string): boolean => {
      if (own !== generation) debugStore.recordStaleCallback(streamInputId, own, callback)
      return own === generation
    }
    const stream = open(
      { sessionId: controller.sessionId, lastEventId },
      {
        onStarted() {
          if (isActive("started")) debugStore.recordTransportOpened(streamInputId, own)
        },
        onData(event) {
          if (isActive("data")) controller.onEvent(event, streamInputId)
        },
        onError(error) {
          if (!isActive("error")) return
          const details = extractProcedureErrorDetails(error)
          // Without a cursor there is nothing to repair, and it would go round in circles.
          if (details?.reason === "cursor_gone" && lastEventId !== null) {
            controller.refresh("cursor-repair", streamInputId)
            return
          }
          if (details?.code === "NOT_FOUND") onNotFound()
          controller.onError(error, streamInputId)
        },
        onConnectionStateChange(connection) {
          if (!isActive("connection-state")) return
          const { hasConnectedOnce } = controller
          debugStore.recordConnectionState(streamInputId, { ...connection, hasConnectedOnce })
          controller.onConnectionStateChange(connection)
          if (connection.state === "idle") controller.onComplete(streamInputId)
        }
      }
    )
    close = () => {
      stream.unsubscribe()
      debugStore.recordTransportClosed(streamInputId, own)
    }
  }
  controller.openStream = start
  start()
  return () => {
    generation++
    close?.()
  }
}
