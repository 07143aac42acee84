import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const OfSession = { sessionId: Schema.String }

const VoiceSocketEvent = Schema.Union([
  /** From now on the service hears what is sent. */
  Schema.Struct({ type: Schema.Literal("opened") }),
  Schema.Struct({
    type: Schema.Literal("message"),
    data: Schema.Union([Schema.String, Schema.Uint8Array])
  }),
  /** Or it has never been open. */
  Schema.Struct({ type: Schema.Literal("closed"), code: Schema.Number, reason: Schema.String })
])
export type VoiceSocketEvent = typeof VoiceSocketEvent.Type

/** A page's way to the service that writes down what people say into a message. */
export class VoiceInputRpcs extends RpcGroup.make(
  /** The connection lasts as long as this is followed. */
  Rpc.make("voiceInput.connect", { payload: OfSession, success: VoiceSocketEvent, stream: true }),
  /** A `VoiceInputClientMessage`, as JSON. After the end of its connection it goes nowhere. */
  Rpc.make("voiceInput.send", { payload: { ...OfSession, message: Schema.String } }),
  /** Whoever listens follows this as long. It tells when somebody else begins, and this one has to end. */
  Rpc.make("voiceInput.takeMicrophone", {
    payload: { turnId: Schema.String },
    success: Schema.Literal("taken"),
    stream: true
  })
) {}
