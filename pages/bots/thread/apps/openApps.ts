import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { ToolApp } from "./appTools.ts"

/** What an app has been told and has drawn stays in memory as long as it is open. */
export const MAX_OPEN_APPS = 20

/** An app beside the thread that has shown it. */
export interface OpenApp extends ToolApp {
  readonly threadId: string
}

export type OpenApps = ReturnType<typeof createOpenApps>

/** The apps that one page has open, by the id of the call that has shown each. */
export function createOpenApps() {
  /** The one that was used last is the last. */
  const apps = new Map<string, OpenApp>()
  const listeners = new Listeners()
  return {
    subscribe: listeners.subscribe,
    put(app: OpenApp): string {
      apps.delete(app.callId)
      apps.set(app.callId, app)
      for (const callId of [...apps.keys()].slice(0, -MAX_OPEN_APPS)) apps.delete(callId)
      listeners.tell()
      return app.callId
    },
    get: (callId: string): OpenApp | null => apps.get(callId) ?? null
  }
}
