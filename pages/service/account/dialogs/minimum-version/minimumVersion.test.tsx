/*
 * Tests the minimum-version dialog and the toast of the update check, both mounted through
 * `DesktopDialogs` on a made-up runtime. `open` gives the runtime two stores and a list that
 * collects the commands. A command changes no store, so a test plays the main process itself: it
 * presses a button, then calls `tell` with the state that should follow.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { MinimumVersionState, UpdateCheckState } from "#shared/desktop/updates/states.ts"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../../base/design-system/index.ts"
import { RpcRuntimeProvider } from "../../../../base/rpc/index.ts"
import { installTelemetrySink } from "../../../../base/telemetry/index.ts"
import { DesktopDialogs } from "../DesktopDialogs.tsx"

/** One value of the main process, which the test changes. */
function aStore<Value>(first: Value) {
  let snapshot = { status: "ready", value: first, stale: false }
  const listeners = new Set<() => void>()
  return {
    // Hands out the same object until `tell` replaces it, so reading twice does not look like a
    // change.
    getSnapshot: () => snapshot,
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    tell: (value: Value): void => {
      // A new object even for an equal value, so that listeners meet a repeated state as a fresh
      // one. The test of repeated failures relies on this.
      snapshot = { status: "ready", value, stale: false }
      for (const listener of listeners) listener()
    }
  }
}

async function open(first: MinimumVersionState) {
  const commands: string[] = []
  const minimum = aStore(first)
  // Stands for the result of a check that ended before the page was there.
  const check = aStore<UpdateCheckState>({ status: "up-to-date" })
  const runtime = {
    // Any tag other than "updates.minimumVersion" gets the store of the check.
    subscription: (tag: string) => (tag === "updates.minimumVersion" ? minimum : check),
    command: async (tag: string) => void commands.push(tag)
  }
  await mount(
    <RpcRuntimeProvider runtime={runtime as never}>
      <DesktopDialogs />
      <SivoInternalToaster />
    </RpcRuntimeProvider>
  )
  return { commands, minimum, check }
}

const outdated = { reason: "outdated", currentVersion: "1.0.0", minimumVersion: "1.2.0" } as const
const dialog = page.getByRole("alertdialog")

it("stands over the app until it ends, and says which version is needed", async () => {
  const { commands } = await open({ ...outdated, dialog: { status: "managed" } })
  await expect
    .element(dialog)
    .toMatchTextContent("needs version 1.2.0 or newer, and this is 1.0.0.")
  await userEvent.keyboard("{Escape}")
  await userEvent.click(page.getByRole("button", { name: "Quit Oska" }))
  // Neither Escape nor the button takes the dialog away, since the store still holds the same
  // state. Only the press has sent a command.
  await expect.element(dialog).toBeVisible()
  expect(commands).toEqual(["updates.quit"])
})

it("leads to the new version, and reports a failure on the way once", async () => {
  const tracked: unknown[] = []
  installTelemetrySink({
    report: () => {},
    track: (name, properties) => tracked.push([name, properties])
  })
  // What was tracked before the sink came has arrived at once.
  tracked.length = 0
  const { commands, minimum } = await open({ ...outdated, dialog: { status: "outdated" } })
  await userEvent.click(page.getByRole("button", { name: "Update" }))
  // 99.6 is rounded to the nearest whole number, so the dialog says 100% while the download still
  // runs.
  minimum.tell({ ...outdated, dialog: { status: "downloading", percent: 99.6 } })
  await expect.element(dialog).toMatchTextContent("100%")
  minimum.tell({ ...outdated, dialog: { status: "failed", download: true } })
  await expect.element(page.getByRole("button", { name: "Try again" })).toBeVisible()
  // The same failure again, in a new object: it must not add a second "done" event to the list
  // below.
  minimum.tell({ ...outdated, dialog: { status: "failed", download: true } })
  minimum.tell({ ...outdated, dialog: { status: "ready" } })
  await userEvent.click(page.getByRole("button", { name: "Restart" }))
  // "Try again" was visible but not pressed, so there is one check and one install.
  expect(commands).toEqual(["updates.check", "updates.install"])
  const versions = { current_version: "1.0.0", minimum_version: "1.2.0" }
  expect(tracked).toEqual([
    ["desktop.update_prompt.clicked", { ...versions, action: "update", dialog_status: "outdated" }],
    ["desktop.update_prompt.done", { ...versions, status: "error", error_type: "download" }],
    ["desktop.update_prompt.clicked", { ...versions, action: "restart", dialog_status: "ready" }]
  ])
})

it("tells what becomes of a check, and nothing of one from before the page", async () => {
  // With null there is no minimum-version dialog, which leaves only the toast to look at.
  const { commands, check } = await open(null)
  check.tell({ status: "checking" })
  await expect.element(page.getByText("Looking for updates…")).toBeVisible()
  // The first value, "up-to-date", was there when the page subscribed and is no news. "checking"
  // is, and so is whatever follows it.
  expect(page.getByText("Oska is up to date.").query()).toBeNull()
  // 12.4 rounds down to the 12% that the toast shows.
  check.tell({ status: "downloading", percent: 12.4 })
  await expect.element(page.getByText("Downloading the new version: 12%")).toBeVisible()
  check.tell({ status: "ready", version: "1.3.0" })
  await userEvent.click(page.getByRole("button", { name: "Restart" }))
  expect(commands).toEqual(["updates.install"])
})
