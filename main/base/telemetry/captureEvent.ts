import { getLogger } from "./logger.ts"

export interface EventDetails {
  readonly level: "info" | "warning" | "error"
  readonly tags?: Readonly<Record<string, string>>
  readonly extra?: Readonly<Record<string, unknown>>
}

const logger = getLogger("events")

/** Reports one event. No service collects reports, so it stays in this machine's log. */
export function captureEvent(message: string, details: EventDetails): void {
  logger.debug(message, { ...details })
}

/** Records that the user met or did something. Like reports, it stays in the log. */
export function trackUnsafe(event: string, properties: Readonly<Record<string, unknown>>): void {
  logger.debug(event, properties)
}
