/*
 * Imitates the main process in memory. A command is noted in `asked` and answered from a table; a
 * subscription is a small store for its tag, which stays loading until `tell` gives it a value.
 * The stores for notifications and shortcuts are filled at the start, while a test has to tell the
 * others itself. `runtime` goes to the provider, and `asked` and `tell` stay with the test.
 */
import {
  composeSivoKeybindings,
  globalCommands,
  resolveSivoKeymap,
  SHARED_COMMANDS,
  type SivoShortcutPreferences
} from "#shared/desktop/keybindings/index.ts"
import type {
  CommandResult,
  RuntimeOf,
  SubscriptionSnapshot,
  SubscriptionStore
} from "#shared/desktop/rpc/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"

type Answers = Readonly<Record<string, (payload: never) => CommandResult<unknown, unknown>>>

const commands = composeSivoKeybindings([
  ...SHARED_COMMANDS,
  ...Object.values(globalCommands)
]).keybindings

/** The main process as the settings meet it, for their tests and the gallery. */
export function aMainProcess({
  preferences = {},
  answers = {}
}: {
  readonly preferences?: SivoShortcutPreferences
  /** By command; others answer as usual. */
  readonly answers?: Answers
} = {}) {
  const stores = new Map<string, ReturnType<typeof aStore>>()
  // A store is made at its first use, by `tell` or by a subscriber, whichever comes first. Both
  // get the same one, so a value told before the mount isn't lost.
  const storeOf = (tag: string) => {
    const store = stores.get(tag) ?? aStore()
    stores.set(tag, store)
    return store
  }
  const asked: (readonly [string, unknown])[] = []
  const runtime = {
    command: async (tag: string, payload?: unknown) => {
      asked.push([tag, payload])
      // Answers passed in win over the usual ones, and a command found in neither succeeds with
      // `undefined`. It has been noted by then, so a command whose answer throws is in `asked` as
      // well.
      return ({ ...usualAnswers, ...answers }[tag] ?? done)(payload as never)
    },
    subscription: (tag: string) => storeOf(tag).store
  } as unknown as RuntimeOf<{}, {}>
  const context = { environment: "desktop", platform: "linux" } as const
  storeOf("notifications.settings").tell({ mode: "all", dockBadgeMode: "unread" })
  storeOf("shortcuts.preferences").tell(preferences)
  storeOf("shortcuts.keymap").tell(resolveSivoKeymap(commands, preferences, context))
  return {
    runtime,
    asked,
    /** Gives a subscription its next value. */
    tell: (tag: string, value: unknown) => storeOf(tag).tell(value)
  }
}

const done = (): CommandResult<unknown, unknown> => ({ ok: true, value: undefined })

const usualAnswers: Answers = {
  "navigation.webLinkApps": () => ({ ok: true, value: [{ id: "slack", name: "Slack" }] })
}

function aStore() {
  let snapshot: SubscriptionSnapshot<unknown> = { status: "loading" }
  const listeners = new Listeners()
  const ready = Promise.withResolvers<void>()
  const store: SubscriptionStore<unknown> = {
    getSnapshot: () => snapshot,
    subscribe: listeners.subscribe,
    ready: () => ready.promise
  }
  return {
    store,
    tell(value: unknown) {
      // The snapshot has to be replaced before anybody is woken, since those who wait or listen
      // read it next. Between two calls `getSnapshot` gives the same object, and after a call a
      // new one, even for an equal value.
      snapshot = { status: "ready", value, stale: false }
      // Only the first call has an effect here, because a promise settles once. Later values reach
      // readers through the listeners.
      ready.resolve()
      listeners.tell()
    }
  }
}
