import type { Events } from "../interface/Events.ts"
import type { HelperError } from "../interface/System.ts"

/** What a helper sends to the app. Without the wrapping Node takes some messages for its own. */
export type FromHelper = ["message", unknown] | ["error", HelperError]

/**
 * The app, as its helper sees it. Messages wait until somebody listens; from then on the helper
 * lives until it exits or is killed.
 */
export interface ParentPort extends Events<{ message: [message: unknown] }> {
  post(message: unknown): void
}

const port: ParentPort = {
  post(message) {
    // Without the callback a message to an app that has gone would end the helper with an error.
    process.send?.(["message", message] satisfies FromHelper, () => {})
  },
  on(event, listener) {
    process.on(event, listener)
    process.channel?.ref()
    return port
  },
  once(event, listener) {
    process.once(event, listener)
    process.channel?.ref()
    return port
  },
  off(event, listener) {
    process.off(event, listener)
    return port
  }
}

/** For the script of a helper. */
export function parentPort(): ParentPort {
  return port
}
