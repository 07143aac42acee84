/*
 * Checks with an in-memory fixture that only real changes of the target are recorded, and none
 * once the tracker has been stopped.
 */
import { expect, it } from "vitest"
import { browserOpenLinksSettingsStore } from "#shared/desktop/links/open-links/openLinksTarget.ts"
import { fakeFile } from "../../../base/synced-store/fixtures/fakeFile.ts"
import { LocalSyncedStores } from "../../../base/synced-store/index.ts"
import { installEventSink } from "../../../base/telemetry/index.ts"
import { trackOpenLinksTargetChanges } from "./trackOpenLinksTargetChanges.ts"

it("records where links open from now on, unless it is where they opened before", () => {
  const tracked: unknown[] = []
  const stopSink = installEventSink({
    track: (_event, properties) => void tracked.push(properties)
  } as Parameters<typeof installEventSink>[0])
  const stores = new LocalSyncedStores(fakeFile())
  // The sink must stand before the first change, since it gathers the properties that the
  // assertion compares.
  const store = stores.getLocalSyncedStore(browserOpenLinksSettingsStore)
  const stop = trackOpenLinksTargetChanges(stores)
  // "external" is where links open while nothing is stored, so the first of the three writes
  // records nothing and two events remain.
  for (const openLinksIn of ["external", "app", "local"] as const) store.setItem({ openLinksIn })
  stop()
  // This would lead from "local" back to the default, so an event here would show that the
  // subscription outlived `stop`.
  store.removeItem()
  stopSink()
  expect(tracked).toEqual([
    { open_links_target: "app", previous_open_links_target: "external" },
    { open_links_target: "local", previous_open_links_target: "app" }
  ])
})
