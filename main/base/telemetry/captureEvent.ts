import { tellEventSink, type GaugeOptions } from "./eventSink.ts"
import { getLogger } from "./logger.ts"

export interface EventDetails {
  readonly level: "info" | "warning" | "error"
  readonly tags?: Readonly<Record<string, string>>
  readonly extra?: Readonly<Record<string, unknown>>
}

type Properties = Readonly<Record<string, unknown>>

const logger = getLogger("events")

/** Reports one event. It leaves this machine only where that is allowed. */
export function captureEvent(message: string, details: EventDetails): void {
  logger.debug(message, { ...details })
  tellEventSink((sink) => sink.capture(message, details))
}

/** Records that the user met or did something. Like reports, it leaves only where that is allowed. */
export function trackUnsafe(event: string, properties: Properties): void {
  logEvent(event, properties)
  tellEventSink((sink) => sink.track(event, properties))
}

/** For what somebody else tells the service. */
export function logEvent(event: string, properties: Properties): void {
  logger.debug(event, properties)
}

/** Tells how much of something there is at the moment. */
export function recordMainGauge(name: string, value: number, options: GaugeOptions = {}): void {
  tellEventSink((sink) => sink.gauge(name, value, options))
}
