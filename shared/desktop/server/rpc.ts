import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const refusal = Schema.Union([
  /** No address of a server. */
  Schema.Struct({ status: Schema.Literal("invalid") }),
  Schema.Struct({
    status: Schema.Literals([
      "unreachable",
      /** It belongs to the service that the app comes with: people sign in there as usual. */
      "quorvel_account",
      /** It does not tell how to sign in from a desktop. */
      "not_configured"
    ]),
    /** With its port, if it has one. */
    host: Schema.String
  })
])

const ServerCheck = Schema.Union([
  Schema.Struct({
    status: Schema.Literal("ready"),
    wendleURL: Schema.String,
    host: Schema.String
  }),
  refusal
])
/** Whether people can sign in to a server from the app. */
export type ServerCheck = typeof ServerCheck.Type

const ServerUseOutcome = Schema.Union([
  /** The app ends and comes back on the other server. */
  Schema.Struct({ status: Schema.Literal("quit_pending") }),
  /** Somebody else has chosen the server for this user. */
  Schema.Struct({ status: Schema.Literal("managed") }),
  refusal
])
export type ServerUseOutcome = typeof ServerUseOutcome.Type

const ServerChoiceView = Schema.Struct({
  /** With its port, if it has one. */
  host: Schema.String,
  /** Whether it is the one that the app comes with. */
  isOwnService: Schema.Boolean,
  isManaged: Schema.Boolean,
  /** Whether to point out that a company's own server can be used. */
  isChangeSuggested: Schema.Boolean,
  /** Leads back from a company's server. */
  ownServiceURL: Schema.String
})
/** The server that the app is on, and whether its user may choose another one. */
export type ServerChoiceView = typeof ServerChoiceView.Type

export class ServerRpcs extends RpcGroup.make(
  /** `input` as it was typed. */
  Rpc.make("server.check", { payload: { input: Schema.String }, success: ServerCheck }),
  Rpc.make("server.use", { payload: { wendleURL: Schema.String }, success: ServerUseOutcome }),
  Rpc.make("server.dismissSuggestion"),
  Rpc.make("server.choice", { success: ServerChoiceView, stream: true })
) {}
