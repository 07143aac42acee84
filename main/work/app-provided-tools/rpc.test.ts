import { Effect, Layer } from "effect"
import { RpcTest } from "effect/rpc"
import { expect, it } from "vitest"
import {
  AppProvidedToolFailed,
  AppProvidedToolsRpcs
} from "#shared/records/app-provided-tools/rpc.ts"
import { AuthService } from "../../service/account/index.ts"
import { LocalMcpHost } from "./LocalMcpHost.ts"
import { appProvidedToolsRpcs } from "./rpc.ts"

const heat = {
  name: "heat",
  description: "",
  inputSchema: {},
  outputSchema: {},
  requiresConfirmation: true,
  execute: async () => 21
}
const localTool = { server: "Attic", name: "air", description: "", inputSchema: {} }
const host = Layer.succeed(LocalMcpHost, {
  isOn: Effect.succeed(true),
  listTools: Effect.succeed([{ ...localTool, approval: "ask" as const }])
})
/** Signs out when it is told to. */
let signOut: Effect.Effect<void>
const account = Layer.mock(AuthService, {
  getSessionUnsafe: () => null,
  // Keeps the effect that the handlers hand over when their layer is built, so that the test can
  // play a sign-out by running it.
  forgetWith: (forget) =>
    Effect.sync(() => {
      signOut = forget
    })
})
const handlers = appProvidedToolsRpcs([{ name: "cellar", description: "", tools: [heat] }])

it("lists all tools, and runs none without the yes that it needs", () =>
  Effect.gen(function* () {
    const client = yield* RpcTest.makeClient(AppProvidedToolsRpcs)
    const { groups } = yield* client["appProvidedTools.catalog"]()
    expect(groups.map(({ name }) => name)).toEqual(["cellar", "Attic"])

    const call = { callbackId: "a", name: "cellar__heat" }
    const run = (request: typeof call) =>
      client["appProvidedTools.executeCallback"]({ ...request, arguments: {} })
    // A yes is kept for callback id and name together, so the one for "b" opens nothing for "a".
    yield* client["appProvidedTools.allowCall"]({ ...call, callbackId: "b" })
    const refused = yield* Effect.flip(run(call))
    expect(refused).toEqual(
      new AppProvidedToolFailed({ message: "The user has not allowed this call" })
    )
    yield* client["appProvidedTools.allowCall"](call)
    expect(yield* run(call)).toBe(21)
    // The run of "a" has already given 21, but without a yes the call is refused before the
    // registry is asked for it.
    yield* signOut
    expect(yield* Effect.flip(run(call))).toEqual(refused)
    // A name outside the catalogue is not among those that need a yes, so this call gets past the
    // permission check and fails in the registry.
    const unknown = yield* Effect.flip(run({ callbackId: "c", name: "cellar__cool" }))
    expect(unknown.message).toBe("Unknown app-provided tool cellar__cool")
  }).pipe(
    Effect.provide(Layer.provide(handlers, [host, account])),
    Effect.scoped,
    Effect.runPromise
  ))
