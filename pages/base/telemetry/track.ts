import type { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { tellSinks } from "./sink.ts"

/** Records that the user met or did something. The caller neither waits for it nor sees it fail. */
export function track(name: TrackingEventName, properties: TelemetryFields = {}): void {
  tellSinks((sink) => sink.track(name, properties))
}
