import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import type { AppProvidedToolsCatalog } from "./catalog.ts"

/** Checked where it is made. Every page loads this file at its start, and need not load the checks. */
const Catalog = Schema.Json as unknown as Schema.Codec<AppProvidedToolsCatalog, Schema.Json>

const AppProvidedToolCall = Schema.Struct({
  callbackId: Schema.String,
  /** By which the model has called the tool. */
  name: Schema.String,
  chatId: Schema.optionalKey(Schema.String)
})
export type AppProvidedToolCall = typeof AppProvidedToolCall.Type

const AppProvidedToolCallbackRequest = Schema.Struct({
  ...AppProvidedToolCall.fields,
  arguments: Schema.Json
})
export type AppProvidedToolCallbackRequest = typeof AppProvidedToolCallbackRequest.Type

/** The model reads the message. */
export class AppProvidedToolFailed extends Schema.TaggedError<AppProvidedToolFailed>()(
  "AppProvidedToolFailed",
  { message: Schema.String }
) {}

/** Tools of this machine that the assistant of a chat can use. */
export class AppProvidedToolsRpcs extends RpcGroup.make(
  Rpc.make("appProvidedTools.catalog", { success: Catalog }),
  /** Each callback runs once. Who asks again gets the same result. */
  Rpc.make("appProvidedTools.executeCallback", {
    payload: AppProvidedToolCallbackRequest,
    success: Schema.Json,
    error: AppProvidedToolFailed
  }),
  /** The user has said yes to a call that needs it. */
  Rpc.make("appProvidedTools.allowCall", { payload: AppProvidedToolCall })
) {}
