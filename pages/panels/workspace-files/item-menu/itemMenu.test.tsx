/*
 * Checks in a browser that the item menu reports an editor that did not open, and that it shows no
 * item without a handler. Both tests go through `openMenu`, which mounts the menu with a toaster,
 * so that notices appear on the page.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import {
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger,
  SivoInternalToaster
} from "../../../base/design-system/index.ts"
import type { OpenOutcome } from "./openInEditor.ts"
import { WorkspaceItemMenu, type WorkspaceItemHandlers } from "./WorkspaceItemMenu.tsx"

/**
 * Stands in for the translator by joining key and values: an `editor` of "Zed" gives
 * "context_menu_open_in_editor Zed", which the tests look for.
 */
const t = (key: string, values = {}) => [key, ...Object.values(values)].join(" ")

async function openMenu(handlers: WorkspaceItemHandlers) {
  await mount(
    <>
      <SivoInternalToaster />
      <SivoContextMenu>
        <SivoContextMenuTrigger>plan.md</SivoContextMenuTrigger>
        <SivoContextMenuContent>
          <WorkspaceItemMenu t={t} path="docs/plan.md" handlers={handlers} />
        </SivoContextMenuContent>
      </SivoContextMenu>
    </>
  )
  await page.getByText("plan.md").click({ button: "right" })
}

it.each<{ outcome: OpenOutcome | "rejected"; hasFallback: boolean; notice: string }>([
  { outcome: "no_application", hasFallback: false, notice: "not_installed Zed" },
  { outcome: "rejected", hasFallback: false, notice: "failed Zed" },
  { outcome: "no_application", hasFallback: true, notice: "not_installed_files Zed" },
  { outcome: "failed", hasFallback: true, notice: "failed_files Zed" }
])("says that an editor did not open: $notice", async ({ outcome, hasFallback, notice }) => {
  const fallback = vi.fn()
  await openMenu({
    installedEditors: async () => ["zed"],
    openInEditor: async () => {
      // Rejects the promise, which `openInEditor` turns into "failed"; hence the same notice as
      // for that outcome.
      if (outcome === "rejected") throw new Error("The main process is away")
      return outcome
    },
    editorFallback: hasFallback ? fallback : undefined
  })
  await page.getByRole("menuitem", { name: "context_menu_open_in_editor Zed" }).click()
  await expect.element(page.getByText(`context_menu_editor_${notice}`)).toBeVisible()
  expect(fallback).toHaveBeenCalledTimes(hasFallback ? 1 : 0)
})

it("offers only what can be done", async () => {
  // Without `openInEditor` the menu does not even ask for the installed editors. The locator below
  // has to match a single element, so an extra item would fail the test.
  await openMenu({ openFile: () => {}, installedEditors: async () => ["zed"] })
  await expect.element(page.getByRole("menuitem")).toHaveTextContent("context_menu_open")
})
