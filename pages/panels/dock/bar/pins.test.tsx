/*
 * Pins one kind in a dock, then mounts another dock with one more kind, to show that a stored
 * choice touches no other kind.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { Session } from "../examples/Session.tsx"
import { aContribution } from "../fixtures/aDock.ts"

// Storage outlives a mount, so a choice left from an earlier run would change which buttons stand
// there at first.
beforeEach(() => localStorage.removeItem("dock-pins"))

const createTab = () => ({ instanceId: "one", title: "One" })
const files = aContribution("files", { label: "Files", createTab })
const details = aContribution("details", { label: "Details", createTab, isPinnedAtFirst: false })

const press = (name: string) => page.getByRole("button", { name, exact: true })

it("changes only the pin that was chosen, whatever panels other docks have", async () => {
  const leave = await mount(<Session panels={[details]} />)
  await userEvent.click(press("More panels"))
  await userEvent.click(page.getByRole("menuitemcheckbox", { name: "Details" }))
  await userEvent.keyboard("{Escape}")
  await expect.element(press("Details")).toBeVisible()
  // The first dock goes, but its choice stays in storage. Files has no entry there, so it must
  // still appear as it does by default.
  leave()

  await mount(<Session panels={[files, details]} />)
  await expect.element(press("Files")).toBeVisible()
  await expect.element(press("Details")).toBeVisible()
})
