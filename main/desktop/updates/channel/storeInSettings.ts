/*
 * Adapts the synchronous settings store to the effects that the channel settings read and write
 * through.
 */
import { Effect } from "effect"
import type { SettingsStore } from "../../../base/settings/index.ts"
import type { KeyValues } from "./channelSettings.ts"

export const storeInSettings = (
  settings: Pick<SettingsStore, "getSetting" | "setSetting" | "deleteSetting">
): KeyValues => ({
  get: (key) =>
    Effect.sync(() => {
      const text = settings.getSetting(key)
      // A setting that is not text counts as absent, so the reader never parses it.
      return typeof text === "string" ? text : undefined
    }),
  set: (key, text) => Effect.sync(() => void settings.setSetting(key, text)),
  remove: (key) => Effect.sync(() => settings.deleteSetting(key))
})
