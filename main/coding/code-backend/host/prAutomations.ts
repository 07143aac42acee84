import { Effect, Equal, Queue, Stream } from "effect"
import type { PrAutomations } from "#shared/desktop/agent-runtime/settings.ts"
import type { PrAutomationsState } from "#shared/desktop/code-settings/rpc.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { CodeHost } from "./CodeHost.ts"

const logger = getLogger("CodeLocal")

/** Has what becomes of the pull requests of new sessions, unless a session says otherwise. */
export interface PrAutomationsHost {
  readonly read: () => Promise<PrAutomations>
  readonly changes: Stream.Stream<void>
}

export const toState = (defaults: PrAutomations): PrAutomationsState => ({
  status: "known",
  ...defaults
})

/** The defaults as they are, then each change. `saved` has what the user has just chosen. */
export const prAutomationsStates = (
  { read, changes }: PrAutomationsHost,
  saved: Stream.Stream<PrAutomationsState>
): Stream.Stream<PrAutomationsState> => {
  const readState = Effect.tryPromise(read).pipe(
    Effect.map(toState),
    Effect.tapCause((cause) =>
      Effect.sync(() => logger.info("The defaults of pull requests are not known", { cause }))
    ),
    Effect.orElseSucceed((): PrAutomationsState => ({ status: "unavailable" }))
  )
  const states = Stream.mapEffect(Stream.merge(changes, Stream.succeed(undefined)), () => readState)
  return Stream.changesWith(Stream.merge(states, saved), Equal.equals)
}

/** Those of this machine. Whoever looks at them starts its runtime. */
export const prAutomationsHost = (
  host: Pick<CodeHost, "activeRunningBackend" | "followHostSettingChanges" | "localCodeProvider">
): PrAutomationsHost => ({
  async read() {
    await host.localCodeProvider.getOrStart()
    const backend = host.activeRunningBackend
    if (!backend) throw new Error("Nothing codes on this machine")
    return (await backend.settings.read()).prAutomations
  },
  changes: Stream.callback((queue) =>
    Effect.acquireRelease(
      Effect.sync(() =>
        host.followHostSettingChanges(() => void Queue.offerUnsafe(queue, undefined))
      ),
      (stop) => Effect.sync(stop)
    )
  )
})
