import { Effect } from "effect"
import { TelemetryRpcs } from "#shared/desktop/telemetry/rpc.ts"
import { logEvent } from "./captureEvent.ts"
import { getLogger } from "./logger.ts"

const { error, warn } = getLogger("pages")

/** Writes what pages tell into this machine's log, secrets scrubbed. What may leave, they send themselves. */
export const telemetryRpcs = TelemetryRpcs.toLayer({
  "telemetry.report": ({ level, message, fields }) =>
    Effect.sync(() => (level === "error" ? error : warn)(message, fields)),
  "telemetry.track": ({ name, properties }) => Effect.sync(() => logEvent(name, properties))
})
