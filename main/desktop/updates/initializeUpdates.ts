import { Effect, type ManagedRuntime } from "effect"
import { UpdatesService } from "./UpdatesService.ts"

export type BridgeState =
  | { readonly status: "starting" }
  | { readonly status: "ready"; readonly service: UpdatesService["Service"] }

let bridge: BridgeState = { status: "starting" }

/** The updates for code that runs outside effects, such as menus while they are built. */
export const updatesBridge = (): BridgeState => bridge

/** Settles when the app looks for new versions by itself. */
export async function initializeUpdates(
  updatesRuntime: Pick<ManagedRuntime.ManagedRuntime<UpdatesService, unknown>, "runPromise">
): Promise<void> {
  if (bridge.status !== "starting") return
  const initialize = Effect.gen(function* () {
    const service = yield* UpdatesService
    yield* service.initialize
    if (bridge.status === "starting") bridge = { status: "ready", service }
  })
  await updatesRuntime.runPromise(Effect.withSpan(initialize, "Updates.bridge.initialize"))
}
