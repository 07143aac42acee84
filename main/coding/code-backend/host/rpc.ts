/*
 * Answers the settings page's calls about coding on this machine. Plain preferences are read and
 * written directly in the settings store, while calls that need the runtime go through the
 * installed coding, which is looked up anew at each call because it can come and go. Some calls
 * start the runtime first, others only use one that already runs. Saved pull request defaults also
 * go through a hub, so that open subscriptions hear of them at once. Without installed coding,
 * settling tasks answers true, as there is nothing to settle.
 */
import { Effect, PubSub, Stream } from "effect"
import {
  CodeLocalSettingsRpcs,
  type PrAutomationsState
} from "#shared/desktop/code-settings/rpc.ts"
import { canonicalBrowserDomainOrigin } from "#shared/desktop/links/index.ts"
import { Subscription } from "../../../base/rpc/index.ts"
import { Settings } from "../../../base/settings/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { reportConnectorsChanged } from "../../agent-runtime/index.ts"
import { CodeSettings } from "./CodeSettings.ts"
import { getCoding } from "./installedCoding.ts"
import { prAutomationsHost, prAutomationsStates, toState } from "./prAutomations.ts"
import { getOskaSecurityPluginState, setOskaSecurityPluginEnabled } from "./securityPlugin.ts"

const logger = getLogger("CodeLocal")

export const codeLocalSettingsRpcs = CodeLocalSettingsRpcs.toLayer(
  Effect.gen(function* () {
    const settings = new CodeSettings(yield* Settings)
    // Shared by the call that saves and by each subscription, so one page's choice reaches the
    // others too.
    const savedPrAutomations = yield* PubSub.unbounded<PrAutomationsState>()
    return CodeLocalSettingsRpcs.of({
      "codeLocalSettings.keepAwake": () => Effect.sync(() => settings.keepsAwake()),
      "codeLocalSettings.setKeepAwake": ({ enabled }) =>
        Effect.sync(() => settings.setKeepAwake(enabled)),
      "codeLocalSettings.quitRunningTasks": () =>
        Effect.sync(() => settings.getCodeQuitRunningTasks()),
      "codeLocalSettings.setQuitRunningTasks": ({ choice }) =>
        Effect.sync(() => settings.setQuitRunningTasks(choice)),
      "codeLocalSettings.settleRunningTasks": ({ leaving }) =>
        Effect.promise(async () => (await getCoding()?.quitGuard.settleTasks(leaving)) ?? true),
      // The app ships no security plugin yet.
      "codeLocalSettings.oskaSecurityPlugin": () =>
        Effect.promise(async () => getOskaSecurityPluginState(await getOrStart(), null)),
      "codeLocalSettings.setOskaSecurityPluginEnabled": ({ enabled }) =>
        Effect.promise(async () => {
          const backend = await getOrStart()
          // Thrown inside `Effect.promise`, this becomes a defect and not an error that the call's
          // type declares.
          if (!backend) throw new Error("Nothing codes on this machine")
          return setOskaSecurityPluginEnabled(backend, enabled)
        }),
      "codeLocalSettings.prAutomations": () =>
        Subscription.fromValues(
          Stream.suspend(() => {
            // Suspended, so the lookup happens when somebody subscribes, not when the layer is
            // built. A subscription made without coding gets one "unavailable" and then ends; it
            // doesn't notice coding that is installed later.
            const coding = getCoding()
            if (!coding) return Stream.succeed<PrAutomationsState>({ status: "unavailable" })
            const saved = Stream.fromPubSub(savedPrAutomations)
            return prAutomationsStates(prAutomationsHost(coding.host), saved)
          })
        ),
      "codeLocalSettings.setPrAutomations": (changes) =>
        Effect.promise(async () => {
          const backend = await getOrStart()
          if (!backend) throw new Error("Nothing codes on this machine")
          // Tells what the runtime answered, not what was asked for. If the write fails, nothing
          // is published and subscribers keep the state they had.
          return toState(await backend.settings.setPrAutomations(changes))
        }).pipe(
          Effect.flatMap((state) => PubSub.publish(savedPrAutomations, state)),
          Effect.asVoid
        ),
      "codeLocalSettings.allowBrowserDomain": ({ origin }) =>
        Effect.promise(async () => {
          const domain = canonicalBrowserDomainOrigin(origin)
          // An origin without a canonical form is dropped silently, and so is one that comes while
          // no coding is installed.
          if (domain !== null) await getCoding()?.host.allowBrowserDomain(domain)
        }),
      "codeLocalSettings.hurry": () =>
        Effect.sync(() => getCoding()?.host.backend?.provider.hurry()),
      "codeLocalSettings.connectorsChanged": () =>
        Effect.promise(async () => {
          // Takes only a runtime that already runs; this call doesn't start one.
          const running = getCoding()?.host.activeRunningBackend
          if (running) await reportConnectorsChanged(running.connectionPool, logger)
        })
    })
  })
)

/**
 * Gives the running backend after starting it where needed, or null without coding or when no
 * backend came up. `coding` is kept across the await, so both steps concern the same host even if
 * another is installed meanwhile.
 */
async function getOrStart() {
  const coding = getCoding()
  await coding?.host.localCodeProvider.getOrStart()
  return coding?.host.activeRunningBackend ?? null
}
