/*
 * Puts stored settings behind a fake storage, reads them through a local synced store and expects
 * the same target from both getters. A missing setting and one that the store's isValue refuses,
 * such as "elsewhere", must both end at "external".
 */
import { expect, it } from "vitest"
import { createLocalSyncedStoreRuntime, type ScopeValues } from "../../synced-store/index.ts"
import { browserOpenLinksSettingsStore, getOpenLinksTargetReader } from "./openLinksTarget.ts"

it.each([
  { stored: undefined, target: "external" },
  { stored: {}, target: "external" },
  { stored: { openLinksIn: "local" }, target: "local" },
  { stored: { openLinksIn: "elsewhere" }, target: "external" }
])("reads $stored as $target", ({ stored, target }) => {
  const scopes: ScopeValues = stored === undefined ? {} : { app: stored }
  const { getLocalSyncedStore } = createLocalSyncedStoreRuntime(() => ({
    // Hydrated from the start, so the snapshot too must show the stored value.
    getItem: (key) => ({
      scopes: key === browserOpenLinksSettingsStore.key ? scopes : {},
      isHydrated: true
    }),
    setItem: () => {},
    removeItem: () => {},
    subscribe: () => () => {}
  }))
  const reader = getOpenLinksTargetReader(getLocalSyncedStore)
  expect([reader.getTarget(), reader.getSnapshotTarget()]).toEqual([target, target])
})
