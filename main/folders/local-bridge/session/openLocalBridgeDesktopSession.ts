import { LOCAL_BRIDGE_READY_TIMEOUT_MS } from "../limits.ts"
import { buildLocalBridgeUrl } from "../socket/buildLocalBridgeUrl.ts"
import {
  type BuildHandshake,
  connectLocalBridgeSocket
} from "../socket/connectLocalBridgeSocket.ts"
import type { LocalBridgeDesktopSession } from "./LocalBridgeDesktopSession.ts"
import {
  startLocalBridgeDesktopSession,
  type StartOptions
} from "./startLocalBridgeDesktopSession.ts"

export interface OpenOptions extends Omit<StartOptions, "connect"> {
  /** Of the service. */
  readonly baseUrl: string
  /** Of the request whose workspace will come. */
  readonly requestId: string
  readonly buildHandshake: BuildHandshake
  readonly readyTimeoutMs?: number
}

/** Waits at the service for the workspace of a request. */
export function openLocalBridgeDesktopSession({
  baseUrl,
  requestId,
  buildHandshake,
  readyTimeoutMs = LOCAL_BRIDGE_READY_TIMEOUT_MS,
  ...options
}: OpenOptions): Promise<LocalBridgeDesktopSession> {
  const url = buildLocalBridgeUrl(baseUrl, requestId)
  return startLocalBridgeDesktopSession({
    ...options,
    connect: (handlers) =>
      connectLocalBridgeSocket({ url, buildHandshake, readyTimeoutMs, handlers })
  })
}
