/*
 * Mounts the desktop dialogs on a stub runtime whose subscription reports an outdated version,
 * then reads the text of the alert dialog and tries to get rid of it with Escape and with the quit
 * button.
 */
import type { MinimumVersionState } from "#shared/updates/rpc.ts"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../design-system/gallery/mount.tsx"
import { RpcRuntimeProvider } from "../../../rpc/index.ts"
import { DesktopDialogs } from "../DesktopDialogs.tsx"

const outdated: MinimumVersionState = {
  reason: "outdated",
  currentVersion: "1.0.0",
  minimumVersion: "1.2.0",
  dialog: { status: "managed" }
}

it("stands over the app until it ends, and says which version is needed", async () => {
  const commands: string[] = []
  // Built once outside `getSnapshot`, so repeated reads return the same reference and do not look
  // like a change.
  const snapshot = { status: "ready", value: outdated, stale: false }
  const runtime = {
    subscription: () => ({ getSnapshot: () => snapshot, subscribe: () => () => {} }),
    command: async (tag: string) => void commands.push(tag)
  }
  await mount(
    <RpcRuntimeProvider runtime={runtime as never}>
      <DesktopDialogs />
    </RpcRuntimeProvider>
  )
  const dialog = page.getByRole("alertdialog")
  await expect
    .element(dialog)
    .toMatchTextContent("needs version 1.2.0 or newer, and this is 1.0.0.")
  await userEvent.keyboard("{Escape}")
  await userEvent.click(page.getByRole("button", { name: "Quit Oska" }))
  await expect.element(dialog).toBeVisible()
  // The whole list is compared: Escape must send nothing, and the click exactly one command.
  expect(commands).toEqual(["updates.quit"])
})
