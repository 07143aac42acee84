import { Schema } from "effect"
import { RpcSchema, type Rpc, type RpcMessage } from "effect/rpc"
import type { CommandResult } from "#shared/desktop/rpc/index.ts"

export type EncodedExit = RpcMessage.ResponseExitEncoded["exit"]

/** Turns what a procedure takes into what crosses the port, and what comes back into its values. */
export interface ProcedureCodec {
  readonly encodePayload: (payload: unknown) => unknown
  /** One value of a subscription. */
  readonly decodeValue: (encoded: unknown) => unknown
  /** Throws when the main process ended the procedure without a result. */
  readonly decodeExit: (exit: EncodedExit) => CommandResult<unknown, unknown>
}

const codecs = new WeakMap<Rpc.AnyWithProps, ProcedureCodec>()

/** All its functions throw on what does not fit the procedure's schemas. */
export function procedureCodec(procedure: Rpc.AnyWithProps): ProcedureCodec {
  const codec = codecs.get(procedure) ?? makeCodec(procedure)
  codecs.set(procedure, codec)
  return codec
}

function makeCodec(procedure: Rpc.AnyWithProps): ProcedureCodec {
  const { _tag: tag, payloadSchema, successSchema, errorSchema } = procedure
  const { value, success, error } = RpcSchema.isStreamSchema(successSchema)
    ? { value: successSchema.success, success: Schema.Void, error: successSchema.error }
    : { value: Schema.Never, success: successSchema, error: errorSchema }
  const decodeSuccess = Schema.decodeUnknownSync(asJson(success))
  const decodeError = Schema.decodeUnknownSync(asJson(error))
  return {
    encodePayload: Schema.encodeUnknownSync(asJson(payloadSchema)),
    decodeValue: Schema.decodeUnknownSync(asJson(value)),
    decodeExit(exit) {
      if ("value" in exit) return { ok: true, value: decodeSuccess(exit.value) }
      const failure = exit.cause.find((reason) => "error" in reason)
      if (failure) return { ok: false, error: decodeError(failure.error) }
      throw new Error(`Main did not finish ${tag}`, { cause: exit.cause })
    }
  }
}

/** Schemas of procedures need no services, which their general type does not say. */
const asJson = (schema: Schema.Top) =>
  Schema.toCodecJson(schema) as unknown as Schema.Codec<unknown>
