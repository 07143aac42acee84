import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { callbackOutputForKind } from "./callbackOutputForKind.ts"

/** What the caller knows of the session, for the report. */
export interface CallbackTrail {
  /** How the session was found. */
  readonly route: string
  /** Its conversation has moved to another session of the runtime. */
  readonly sessionSwitched: boolean
  /** Who had asked. */
  readonly requestedFor: string
}

/** Nothing that is known of the session waits for this answer. */
export class AppServerUnknownCallbackError extends Error {
  readonly callbackId: string
  readonly diagnosis: CallbackTrail & { readonly historyTruncated: boolean }

  constructor(callbackId: string, diagnosis: AppServerUnknownCallbackError["diagnosis"]) {
    super(`Nothing waits for the answer to ${callbackId}`)
    this.name = "AppServerUnknownCallbackError"
    this.callbackId = callbackId
    this.diagnosis = diagnosis
  }
}

/** Hands the user's answer to whoever asked: maybe a subagent of the session. */
export async function respondToCallback(
  connection: Pick<RpcAppServerConnection, "request">,
  { activeCallbacks, history }: Pick<AppServerPublicState, "activeCallbacks" | "history">,
  { callbackId, result }: { readonly callbackId: string; readonly result: CallbackAnswer },
  trail: CallbackTrail
): Promise<void> {
  const callback =
    activeCallbacks.find((active) => active.callbackId === callbackId) ??
    history.entries
      .filter((entry) => entry.type === "callback")
      .find((entry) => entry.callbackId === callbackId)
  if (!callback) {
    const historyTruncated = Boolean(history.cursor.before)
    throw new AppServerUnknownCallbackError(callbackId, { ...trail, historyTruncated })
  }
  await connection.request("callback/result", {
    sessionId: callback.sessionId,
    result: { callbackId, output: callbackOutputForKind(callback.detail.kind, result) }
  })
}
