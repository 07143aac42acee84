/*
 * Answers the reachability call with a subscription over the service's `changes`, and provides
 * that service's layer here, so users of these handlers need not.
 */
import { Effect, Layer } from "effect"
import { CodeCloudRpcs } from "#shared/desktop/network/codeCloudRpcs.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { CodeCloudReachability } from "./CodeCloudReachability.ts"

export const codeCloudRpcs = CodeCloudRpcs.toLayer(
  Effect.map(CodeCloudReachability, ({ changes }) => ({
    "codeCloud.reachable": () => Subscription.fromValues(changes)
  }))
).pipe(Layer.provide(CodeCloudReachability.layer))
