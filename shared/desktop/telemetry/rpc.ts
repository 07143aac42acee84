import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const Fields = Schema.Record(Schema.String, Schema.Json)
/** What JSON can hold; undefined members fall away. */
export type TelemetryFields = Readonly<Record<string, unknown>>

const Report = Schema.Struct({
  level: Schema.Literals(["error", "warning"]),
  message: Schema.String,
  fields: Fields
})

/** What pages have to tell about themselves. Nobody waits for the answers. */
export class TelemetryRpcs extends RpcGroup.make(
  /** Something went wrong in the page. */
  Rpc.make("telemetry.report", { payload: Report }),
  /** The user met or did something. */
  Rpc.make("telemetry.track", { payload: { name: Schema.String, properties: Fields } })
) {}
