import { release } from "node:os"
import { toShareableCode, trackUnsafe } from "../../base/telemetry/index.ts"
import { keepFittingProperties } from "./computerAccessDebugEvent.ts"

const COMPUTER_ACCESS_DEBUG_EVENT_NAME = "computer_access_debug"
/** Something that fails again and again says no more than once. */
const SEND_WINDOW_MS = 60_000

type Properties = Readonly<Record<string, unknown>>

/** Its `failure` tells what went wrong. */
export type ComputerAccessDebugEvent = Properties & { readonly failure?: unknown }

export interface DebugEventsOptions {
  readonly track?: (name: string, properties: Properties) => void
  /** In milliseconds, from whenever. */
  readonly now?: () => number
}

/** Reports what goes wrong between the assistant and this computer, without a word of people's files. */
export class DesktopFolderAccessDebugEvents {
  #track: (name: string, properties: Properties) => void
  #now: () => number
  #sentAt = new Map<unknown, number>()

  constructor({ track = trackUnsafe, now = () => performance.now() }: DebugEventsOptions = {}) {
    this.#track = track
    this.#now = now
  }

  /** Never fails its caller. */
  readonly send = (event: ComputerAccessDebugEvent): void => {
    const now = this.#now()
    const sentAt = this.#sentAt.get(event.failure)
    if (sentAt !== undefined && now - sentAt < SEND_WINDOW_MS) return
    this.#sentAt.set(event.failure, now)
    const code = event["error_code"]
    const properties = {
      ...event,
      ...(typeof code === "string" && { error_code: toShareableCode(code) }),
      os_version: release()
    }
    try {
      const fitting = keepFittingProperties(properties)
      if (fitting) this.#track(COMPUTER_ACCESS_DEBUG_EVENT_NAME, fitting)
    } catch {
      // Nobody waits for it.
    }
  }
}
