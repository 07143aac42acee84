/*
 * Keeps one subscription running over connections that come and go. Each round connects, sends the
 * request and passes values to the follower; a failed connect or a lost port leads to another
 * round after the delay, while any other failure ends it for good. Rounds share the flag and
 * callOff, through which the returned function stops whatever is under way.
 */
import type { Rpc } from "effect/rpc"
import type { RpcDiagnostic } from "./makeRpcRuntime.ts"
import { ConnectionLost, type PortConnection } from "./PortConnection.ts"
import type { Follower } from "./SubscriptionState.ts"

export interface SubscriptionRequest {
  readonly tag: string
  /** Asked once it is connected. */
  readonly findProcedure: () => Rpc.AnyWithProps
  readonly payload: unknown
  readonly connect: () => Promise<PortConnection>
  readonly onDiagnostic: (diagnostic: RpcDiagnostic) => void
}

const RECONNECT_DELAY_MS = 500

/** Subscribes, and again whenever the port was lost. Gives the function that ends it. */
export function followSubscription(
  { tag, findProcedure, payload, connect, onDiagnostic }: SubscriptionRequest,
  { onValue, onStale, onFailure }: Follower<unknown>
): () => void {
  let isFollowed = true
  // Undoes the latest step, be it a waiting timer or a running request. A pending connect has no
  // such function, hence the flag checks after it.
  let callOff: (() => void) | null = null

  const fail = (error: unknown): void => {
    onDiagnostic({ type: "subscription.failed", tag, error })
    onFailure(error)
  }
  const subscribeLater = (): void => {
    const timer = setTimeout(() => void subscribe(), RECONNECT_DELAY_MS)
    callOff = () => clearTimeout(timer)
  }
  const subscribe = async (): Promise<void> => {
    let connection: PortConnection
    try {
      connection = await connect()
    } catch (error) {
      if (!isFollowed) return
      onFailure(error)
      subscribeLater()
      return
    }
    if (!isFollowed) return
    callOff = connection.request(findProcedure(), payload, {
      onValue,
      onEnd(result) {
        if (!result.ok) fail(result.error)
      },
      onBreak(error) {
        if (error instanceof ConnectionLost) {
          onStale()
          subscribeLater()
        } else fail(error)
      }
    })
  }
  void subscribe()
  return () => {
    isFollowed = false
    callOff?.()
  }
}
