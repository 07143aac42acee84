import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const BudgetOverrides = Schema.Record(
  Schema.String,
  Schema.Struct({
    enabled: Schema.optionalKey(Schema.Boolean),
    sampleRate: Schema.optionalKey(Schema.Finite),
    intervalMs: Schema.optionalKey(Schema.Finite)
  })
)

/** By sink, what is measured differently at this start. */
export const SinkBudgetOverrides = Schema.Struct({
  page: Schema.optionalKey(BudgetOverrides),
  main: Schema.optionalKey(BudgetOverrides)
})

const Reporting = Schema.Struct({
  /** Whether what happens here may be told: not known yet, or as the organization says. A no is final. */
  policy: Schema.Literals(["pending", "enabled", "disabled"]),
  /** The account that it is said of. Each change of the account gives another number. */
  era: Schema.Int,
  /** Whether there is a reporter at all. Usage events go to the service. */
  hasReporter: Schema.Boolean,
  budgets: SinkBudgetOverrides
})
export type Reporting = typeof Reporting.Type

/** What may leave the machine, and how. Apart from what pages ask at their start. */
export class ReportingRpcs extends RpcGroup.make(
  Rpc.make("telemetry.reporting", { success: Reporting, stream: true }),
  /** An envelope of the reporter's wire. It counts only for the account that it was made under. */
  Rpc.make("telemetry.send", { payload: { era: Schema.Int, envelope: Schema.Uint8Array } })
) {}
