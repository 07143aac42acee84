/*
 * Chooses the same item with Control held, first from the dock's menu and then from a new tab's
 * list, and checks that both places hand the keys on.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { Session } from "../examples/Session.tsx"
import { createPanelNewTabContribution } from "../new-tab/createPanelNewTabContribution.tsx"

it("tells which keys were down when something of a collection is chosen, wherever it is listed", async () => {
  const held: boolean[] = []
  const letter = {
    key: "letter",
    title: "Letter.docx",
    // Each choice adds one entry, so a place that lost the keys would add false, and one that
    // called twice would make the list too long.
    onSelect: ({ ctrlKey }: { readonly ctrlKey: boolean }) => held.push(ctrlKey)
  }
  const outputs = { id: "outputs", label: "Outputs", icon: null, count: 1, items: [letter] }
  await mount(
    <Session
      panels={[createPanelNewTabContribution()]}
      menus={[{ ...outputs, presence: "dock" }]}
    />
  )
  await page.getByRole("button", { name: "Outputs" }).click()
  await page.getByRole("menuitem", { name: "Letter.docx" }).click({ modifiers: ["Control"] })
  await page.getByRole("button", { name: "More panels" }).click()
  await page.getByRole("menuitem", { name: "New tab" }).click()
  await page.getByRole("option", { name: "Letter.docx" }).click({ modifiers: ["Control"] })
  expect(held).toEqual([true, true])
})
