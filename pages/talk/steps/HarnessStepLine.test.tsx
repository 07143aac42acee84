/*
 * Checks in a browser how the row of a step opens and where its title leads. The tests cover
 * details that exist only while the row is open or closing, a row with nothing but a warning, the
 * link to the loops, and links to websites. Each test mounts its step in a list through show, with
 * page actions only where it needs them.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import type { HarnessStep } from "./HarnessStep.ts"
import { HarnessStepLine, type HarnessStepActions } from "./HarnessStepLine.tsx"

const base = { id: "a", state: "done" } as const
const command: HarnessStep = {
  ...base,
  kind: "command_tool",
  command: "npm test",
  output: "Passed"
}
const loop: HarnessStep = { ...base, kind: "cron", action: "list", output: "Loop 4" }
const website: HarnessStep = { ...base, kind: "open_url", url: "https://www.milk.test/a" }

const show = (step: HarnessStep, actions: HarnessStepActions = {}) =>
  mount(
    <ul>
      <HarnessStepLine step={step} {...actions} />
    </ul>
  )

it("mounts what a row hides when it opens, and keeps it until it has closed", async () => {
  await show(command)
  const row = page.getByRole("button", { name: "Ran npm test" })
  const output = page.getByText("Passed")
  expect(output.query()).toBeNull()
  await row.click()
  // Kept to compare by identity. The two clicks that follow come in one go, so the row closes and
  // reopens before it has finished closing, and the same element must still be there, not a new
  // copy.
  const element = output.element()
  ;(row.element() as HTMLElement).click()
  ;(row.element() as HTMLElement).click()
  await expect.element(row).toHaveAttribute("aria-expanded", "true")
  expect(output.element()).toBe(element)
  await row.click()
  // Polled, because the details may stay for a while after the click that closes the row.
  await expect.poll(() => output.query()).toBeNull()
})

it("opens a row that has nothing to show but a warning", async () => {
  await show({ ...base, kind: "compact_context", warnings: ["Some parts are lost"] })
  await page.getByRole("button").click()
  await expect.element(page.getByText("⚠ Some parts are lost")).toBeVisible()
})

it("leads to the loops only while there is a list of them", async () => {
  const onStepTargetClick = vi.fn<NonNullable<HarnessStepActions["onStepTargetClick"]>>()
  // With an empty set the title is no button, so the one that is counted is the control that opens
  // the row.
  const unmount = await show(loop, { onStepTargetClick, openableCollections: new Set() })
  expect(page.getByRole("button").elements()).toHaveLength(1)
  // The first row has to go, or its button would be found along with those of the second.
  unmount()
  await show(loop, { onStepTargetClick, openableCollections: new Set(["loops"]) })
  await page.getByRole("button").first().click()
  expect(onStepTargetClick).toHaveBeenCalledWith({ kind: "collection", collection: "loops" })
  // The control beside the link opens the row.
  await page.getByRole("button", { expanded: false }).click()
  await expect.element(page.getByText("Loop 4")).toBeVisible()
})

it("leads to the page that was read", async () => {
  await show(website)
  const link = page.getByRole("link", { name: "Read a page milk.test" })
  await expect.element(link).toHaveAttribute("href", "https://www.milk.test/a")
})

it("never makes a link of what is no website", async () => {
  // This gives no web address, so the row keeps its plain heading.
  await show({ ...website, url: "javascript:alert()" })
  expect(page.getByRole("link").query()).toBeNull()
})
