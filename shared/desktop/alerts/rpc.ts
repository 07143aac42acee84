import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const AlertAction = Schema.Struct({
  id: Schema.String,
  label: Schema.String,
  variant: Schema.optionalKey(Schema.Literal("primary"))
})

const AlertCard = Schema.Struct({
  alertId: Schema.String,
  title: Schema.String,
  body: Schema.String,
  /** Without it the user has to choose one of the actions. */
  isDismissable: Schema.Boolean,
  actions: Schema.Array(AlertAction)
})
/** Something that the user has to know while they work in other programs. */
export type AlertCard = typeof AlertCard.Type

/** `actionId` is null when the user has put the alert away. */
const AlertAnswer = Schema.Struct({
  alertId: Schema.String,
  actionId: Schema.NullOr(Schema.String)
})
export type AlertAnswer = typeof AlertAnswer.Type

/** What the window with an alert asks of the main process. */
export class AlertRpcs extends RpcGroup.make(
  Rpc.make("alert.card", { success: AlertCard, stream: true }),
  Rpc.make("alert.respond", { payload: AlertAnswer })
) {}
