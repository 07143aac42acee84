/*
 * Checks a server that the user names and, if it is fit, stores it as the home server for the next
 * start. The choice takes effect only through the restart: the running app keeps its home server.
 * What the page shows sits in one SubscriptionRef, of which only the suggestion to change is
 * altered later. A home server that is managed cannot be left from here.
 */
import { Context, Effect, Layer, Option, SubscriptionRef, type Stream } from "effect"
import type { ServerCheck, ServerChoiceView, ServerUseOutcome } from "#shared/desktop/server/rpc.ts"
import type { Fetch } from "../service-client/withHeadersDeadline.ts"
import { storeChosenServer } from "./chosenServer.ts"
import type { HomeServer } from "./homeServer.ts"
import { BUILD_HOME_SERVER } from "./hostedService.ts"
import { parseServerURL } from "./parseServerURL.ts"
import { readDesktopConfig } from "./readDesktopConfig.ts"
import type { RuntimeConfig, ServerSettings } from "./RuntimeConfig.ts"
import { classifyServerRelation, classifyServerSignInConfig, toServerCheck } from "./serverCheck.ts"

/** Somebody waits for it. */
const CHECK_TIMEOUT = "10 seconds"
const suggestionDismissedSetting = "serverSuggestionDismissed"

export interface ServerChoiceOptions {
  readonly home: HomeServer
  /** Of the app's data. */
  readonly folder: string
  readonly settings: ServerSettings
  readonly runtimeConfig: RuntimeConfig
  /** Sends nothing along that tells who asks. */
  readonly fetch: Fetch
  readonly restartApp: Effect.Effect<void>
}

/** Lets the user leave the home server for another one. */
export class ServerChoice extends Context.Service<
  ServerChoice,
  {
    readonly check: (input: string) => Effect.Effect<ServerCheck>
    readonly use: (wendleURL: string) => Effect.Effect<ServerUseOutcome>
    readonly dismissSuggestion: Effect.Effect<void>
    readonly view: Stream.Stream<ServerChoiceView>
  }
>()("account/ServerChoice") {
  static readonly layer = (options: ServerChoiceOptions) =>
    Layer.effect(ServerChoice, makeServerChoice(options))
}

const makeServerChoice = Effect.fnUntraced(function* (options: ServerChoiceOptions) {
  const { home, folder, settings, runtimeConfig, fetch, restartApp } = options
  const ownService = BUILD_HOME_SERVER.wendleURL
  // Compared by identity: a config with the same address but built elsewhere does not count as the
  // own service.
  const isOwnService = home.config === BUILD_HOME_SERVER
  const view = yield* SubscriptionRef.make<ServerChoiceView>({
    host: new URL(home.config.wendleURL).host,
    isOwnService,
    isManaged: home.isManaged,
    isChangeSuggested:
      isOwnService && !home.isManaged && settings.getSetting(suggestionDismissedSetting) !== true,
    ownServiceURL: ownService
  })

  const check = Effect.fn("ServerChoice.check")(function* (input: string) {
    const wendleURL = parseServerURL(input)
    if (wendleURL === null) return { status: "invalid" } as const
    // No usable answer becomes "unreachable" below, so a check ends with a status and not with an
    // error.
    const answer = yield* readDesktopConfig(fetch, wendleURL, CHECK_TIMEOUT)
    const config = Option.match(answer, {
      onNone: () => ({ status: "unreachable" }) as const,
      onSome: ({ oidc }) =>
        classifyServerSignInConfig(oidc, wendleURL, new URL(ownService).hostname)
    })
    return toServerCheck(config, classifyServerRelation(wendleURL, ownService), wendleURL)
  })

  const use = Effect.fn("ServerChoice.use")(function* (input: string) {
    // Comes before anything else, so a managed app neither asks the other server nor touches the
    // stored choice.
    if (home.isManaged) return { status: "managed" } as const
    // The way back is open also when nobody there has an issuer of their own, or nobody answers.
    const isWayBack = parseServerURL(input) === ownService
    if (!isWayBack) {
      // Checked again here, since the page may pass an address that it never had checked, or
      // checked long ago.
      const result = yield* check(input)
      if (result.status !== "ready") return result
    }
    storeChosenServer(folder, isWayBack ? null : parseServerURL(input))
    // An organization's domain remembered so far was learned on the server being left. It goes
    // before the restart, so that the next start begins at the chosen server.
    runtimeConfig.deletePersistedRuntimeWendleURL()
    yield* restartApp
    return { status: "quit_pending" } as const
  })

  return ServerChoice.of({
    check,
    use,
    dismissSuggestion: Effect.suspend(() => {
      // The setting keeps the suggestion away at later starts, the update below takes it off the
      // page that is open now.
      settings.setSettings({ [suggestionDismissedSetting]: true })
      return SubscriptionRef.update(view, (known) => ({ ...known, isChangeSuggested: false }))
    }),
    view: SubscriptionRef.changes(view)
  })
})
