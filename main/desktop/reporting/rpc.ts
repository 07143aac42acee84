/*
 * Answers two telemetry calls from the Reporting service: one streams its changes, the other hands
 * it an envelope with its era.
 */
import { Effect } from "effect"
import { ReportingRpcs } from "#shared/desktop/telemetry/reportingRpcs.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { Reporting } from "./Reporting.ts"

export const reportingRpcs = ReportingRpcs.toLayer(
  Effect.map(Reporting, ({ changes, send }) => ({
    "telemetry.reporting": () => Subscription.fromValues(changes),
    "telemetry.send": ({ era, envelope }) => Effect.sync(() => send(era, envelope))
  }))
)
