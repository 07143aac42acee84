import { Context, Effect, Layer, SubscriptionRef } from "effect"
import {
  resolveSivoKeymap,
  type SivoKeymap,
  type SivoShortcutPreference
} from "#shared/desktop/keybindings/index.ts"
import { Settings } from "../../../base/settings/index.ts"
import { hostCommands } from "./desktopCommands.ts"
import { readPreferences } from "./readPreferences.ts"

/** By command id, what the user changed. */
export type StoredPreferences = Readonly<Record<string, SivoShortcutPreference>>

const settingsKey = "shortcutPreferences"

type KeymapState =
  | { readonly state: "starting" }
  | { readonly state: "ready"; readonly keymap: SubscriptionRef.SubscriptionRef<SivoKeymap> }
  | { readonly state: "stopped"; readonly keymap: SivoKeymap }

let current: KeymapState = { state: "starting" }

/** The keys of all commands as they are now, for menus, which also open while the app ends. */
export function getDesktopKeymap(): SivoKeymap {
  if (current.state === "starting") throw new Error("The desktop keymap has not started")
  return current.state === "ready" ? SubscriptionRef.getUnsafe(current.keymap) : current.keymap
}

/** The keys of all commands in the desktop app, and what the user made of them. */
export class DesktopKeymap extends Context.Service<
  DesktopKeymap,
  {
    readonly preferences: SubscriptionRef.SubscriptionRef<StoredPreferences>
    readonly keymap: SubscriptionRef.SubscriptionRef<SivoKeymap>
    /** False when the disk does not take them; then everything stays as it was. */
    readonly save: (preferences: StoredPreferences) => Effect.Effect<boolean>
  }
>()("shortcuts/DesktopKeymap") {
  static readonly layer = Layer.effect(
    DesktopKeymap,
    Effect.gen(function* () {
      const settings = yield* Settings
      const { commands, platform } = hostCommands
      const resolve = (preferences: StoredPreferences) =>
        resolveSivoKeymap(commands, preferences, { environment: "desktop", platform })
      const stored = readPreferences(settings.getSetting(settingsKey), hostCommands)
      const preferences = yield* SubscriptionRef.make<StoredPreferences>(stored)
      const keymap = yield* SubscriptionRef.make(resolve(stored))
      yield* Effect.acquireRelease(
        Effect.sync(() => {
          current = { state: "ready", keymap }
        }),
        () =>
          Effect.sync(() => {
            current = { state: "stopped", keymap: SubscriptionRef.getUnsafe(keymap) }
          })
      )

      return DesktopKeymap.of({
        preferences,
        keymap,
        save: Effect.fnUntraced(function* (next) {
          if (!settings.setSetting(settingsKey, next)) {
            // It would be written later, when nobody expects it any more.
            settings.setSetting(settingsKey, SubscriptionRef.getUnsafe(preferences))
            return false
          }
          yield* SubscriptionRef.set(preferences, next)
          yield* SubscriptionRef.set(keymap, resolve(next))
          return true
        })
      })
    })
  )
}
