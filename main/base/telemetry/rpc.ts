import { Effect } from "effect"
import { TelemetryRpcs } from "#shared/desktop/telemetry/rpc.ts"
import { trackUnsafe } from "./captureEvent.ts"
import { getLogger } from "./logger.ts"

const { error, warn } = getLogger("pages")

/** No service collects what pages report, so it stays in this machine's log, secrets scrubbed. */
export const telemetryRpcs = TelemetryRpcs.toLayer({
  "telemetry.report": ({ level, message, fields }) =>
    Effect.sync(() => (level === "error" ? error : warn)(message, fields)),
  "telemetry.track": ({ name, properties }) => Effect.sync(() => trackUnsafe(name, properties))
})
