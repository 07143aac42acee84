import type { TrackingEventName } from "#shared/telemetry/index.ts"
import type { TelemetryFields } from "#shared/telemetry/rpc.ts"
import { tellSink } from "./sink.ts"

/** Records that the user met or did something. The caller neither waits for it nor sees it fail. */
export function track(name: TrackingEventName, properties: TelemetryFields = {}): void {
  tellSink((sink) => sink.track(name, properties))
}
