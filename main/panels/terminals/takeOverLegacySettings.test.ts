/*
 * Runs the takeover on three kinds of stored settings: legacy ones, which are rewritten, and
 * current and damaged ones, which must come back unchanged.
 */
import { expect, it } from "vitest"
import { makeOskaModuleSettingsStore } from "#shared/desktop/modules/index.ts"
import { fakeFile } from "../../base/synced-store/fixtures/fakeFile.ts"
import { LocalSyncedStores } from "../../base/synced-store/index.ts"
import { takeOverLegacySettings } from "./takeOverLegacySettings.ts"

/**
 * Has neither scrollback nor shell, and must not gain them. The legacy case does gain a
 * scrollback, while its null shell becomes "" and its background 0 becomes "#000000".
 */
const today = { fontSize: 15, theme: { background: "#000000" } }

it.each([
  {
    of: "an earlier version",
    stored: { followAppTheme: false, fontSize: 15, shell: null, theme: { background: 0 } },
    now: { fontSize: 15, scrollback: 10_000, shell: "", theme: { background: "#000000" } }
  },
  { of: "today", stored: today, now: today },
  {
    of: "nobody can read",
    stored: { fontSize: "big", shell: 3 },
    now: { fontSize: "big", shell: 3 }
  }
])("goes on with the terminal settings of $of", ({ stored, now }) => {
  const { getLocalSyncedStore } = new LocalSyncedStores(fakeFile({}))
  const settings = makeOskaModuleSettingsStore(getLocalSyncedStore)
  settings.set("terminal", stored)
  takeOverLegacySettings(settings)
  // The second run must leave the result of the first as it is.
  takeOverLegacySettings(settings)
  expect(settings.get("terminal")).toEqual(now)
})
