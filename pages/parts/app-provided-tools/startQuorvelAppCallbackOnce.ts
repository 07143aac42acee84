import { logFailure } from "../../base/telemetry/index.ts"
import { keepForAccount } from "../../service/account-change/index.ts"

/** So many calls back, a repeated one is known. */
export const QUORVEL_APP_STARTED_CALLBACKS_MAX = 200
export const QUORVEL_APP_STARTED_CALLBACKS_STORAGE_KEY = "quorvel-app-started-callbacks"

/** In the order of their start. */
const results = new Map<string, Promise<unknown>>()
keepForAccount({ reset: () => results.clear() })

/**
 * Runs a call of an app's tool, unless it has been started before: the service repeats calls, and what an
 * app does may not be undone. A result that a reload of the page has lost cannot be had again.
 */
export function startQuorvelAppCallbackOnce<Result>(
  callbackId: string,
  run: () => Promise<Result>
): Promise<Result> {
  const known = results.get(callbackId)
  if (known) return known as Promise<Result>
  if (readStartedCallbackIds().includes(callbackId)) {
    return Promise.reject(new Error(`The Quorvel app call ${callbackId} has already started`))
  }
  rememberStartedCallbackId(callbackId)
  const result = run()
  results.set(callbackId, result)
  for (const oldest of results.keys()) {
    if (results.size <= QUORVEL_APP_STARTED_CALLBACKS_MAX) break
    results.delete(oldest)
  }
  return result
}

/** The window remembers it across reloads. */
export function rememberStartedCallbackId(callbackId: string): void {
  const ids = [...readStartedCallbackIds(), callbackId].slice(-QUORVEL_APP_STARTED_CALLBACKS_MAX)
  try {
    sessionStorage.setItem(QUORVEL_APP_STARTED_CALLBACKS_STORAGE_KEY, JSON.stringify(ids))
  } catch (cause) {
    logFailure("Failed to remember a started Quorvel app call", { cause })
  }
}

function readStartedCallbackIds(): readonly string[] {
  try {
    const text = sessionStorage.getItem(QUORVEL_APP_STARTED_CALLBACKS_STORAGE_KEY)
    const ids: unknown = JSON.parse(text ?? "[]")
    return Array.isArray(ids) ? ids.filter((id) => typeof id === "string") : []
  } catch {
    return []
  }
}
