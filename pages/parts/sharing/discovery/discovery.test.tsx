/*
 * Runs the whole dialog in a browser against example data. `open` answers the service calls,
 * mounts a dialog over `useExampleShareData` and returns a log of the changes it reports. The
 * tests then act by role and name as a user would, and compare the log or what is visible. Fields
 * given to `open` replace parts of the example, which is how failures and empty choices are
 * brought about.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { answerSharing } from "../examples/answerSharing.ts"
import { useExampleShareData } from "../examples/useExampleShareData.ts"
import type { ShareData } from "./ShareData.ts"
import { ShareDiscoveryDialog } from "./ShareDiscoveryDialog.tsx"

/** Opens the dialog of a thing. Gives what it has been told to change. */
async function open(fields: Partial<ShareData> = {}): Promise<readonly string[]> {
  // The same array is returned and written to later, so a test sees changes made after `open` has
  // resolved.
  const changes: string[] = []
  answerSharing()
  // A component is needed because the example data lives in hooks, so that a change renders the
  // dialog again.
  function Thing() {
    const context = useExampleShareData({ onChange: (change) => changes.push(change), ...fields })
    return <ShareDiscoveryDialog open onOpenChange={() => {}} context={context} />
  }
  await mount(
    <ExampleAccount>
      <Thing />
      <SivoInternalToaster />
    </ExampleAccount>
  )
  return changes
}

/**
 * The options exist only while the control is open, hence the two clicks.
 */
const choose = async (control: string, choice: string) => {
  await page.getByRole("combobox", { name: control }).click()
  await page.getByRole("option", { name: choice }).click()
}

it("adds people who were found by several searches", async () => {
  // Of the five example principals Nora, the crew and the long name have access, which leaves
  // Idris and the night export.
  const changes = await open()
  await page.getByRole("button", { name: "Add people and groups" }).click()
  const search = page.getByRole("searchbox")
  await expect.element(search).toHaveFocus()
  // Who has access already is not offered again.
  await expect.element(page.getByRole("checkbox")).toHaveLength(2)
  await userEvent.fill(search, "idris")
  await expect.element(page.getByRole("checkbox")).toHaveLength(1)
  await page.getByRole("checkbox", { name: "Idris Okafor" }).click()
  // Choosing somebody empties the search, and the next name can be typed at once.
  await expect.element(search).toHaveValue("")
  await expect.element(search).toHaveFocus()
  await userEvent.fill(search, "night")
  await expect.element(page.getByRole("checkbox")).toHaveLength(1)
  await page.getByRole("checkbox", { name: "Night export" }).click()
  await userEvent.fill(search, "nobody")
  await expect.element(page.getByText("Nobody of that name")).toBeVisible()
  await page.getByRole("button", { name: "Remove Night export" }).click()
  // Removing somebody leaves the search alone, unlike choosing.
  await expect.element(search).toHaveValue("nobody")
  await choose("What they may do", "Can edit")
  await page.getByRole("button", { name: "Share", exact: true }).click()
  await expect.element(page.getByText("Idris Okafor")).toBeVisible()
  // One entry for one call: the night export was removed before sharing, and the relation is the
  // one chosen last.
  expect(changes).toEqual(["idris editor"])
})

it("keeps who was chosen when that could not be shared", async () => {
  // Replaces the example's own function, so nothing is added and the dialog has to deal with the
  // rejection.
  await open({ addPrincipals: () => Promise.reject(new Error("Refused")) })
  await page.getByRole("button", { name: "Add people and groups" }).click()
  await page.getByRole("checkbox", { name: "Idris Okafor" }).click()
  await page.getByRole("button", { name: "Share", exact: true }).click()
  await expect
    .element(page.getByRole("alert"))
    .toHaveTextContent("That couldn’t be shared. Try again.")
  await expect.element(page.getByRole("button", { name: "Remove Idris Okafor" })).toBeVisible()
})

it("tells also whoever has gone back that something could not be shared", async () => {
  // Kept open by hand, so that the sharing can fail after the way back has been taken and not
  // before.
  const { promise, reject } = Promise.withResolvers<void>()
  await open({ addPrincipals: () => promise })
  await page.getByRole("button", { name: "Add people and groups" }).click()
  await page.getByRole("checkbox", { name: "Idris Okafor" }).click()
  await page.getByRole("button", { name: "Share", exact: true }).click()
  await page.getByRole("button", { name: "Back" }).click()
  reject(new Error("Refused"))
  // The view with the alert is gone by now, so this text can only come from the toaster mounted in
  // `open`.
  await expect.element(page.getByText("That couldn’t be shared. Try again.")).toBeVisible()
})

it("changes what people, groups and the workspace may do", async () => {
  const changes = await open()
  await expect.element(page.getByText("Nora Lindqvist (you)")).toBeVisible()
  await choose("What Harbour crew may do", "Can use")
  await choose("What Harbour crew may do", "No access")
  await choose("Access of the workspace", "Has access")
  await choose("What everyone may do", "Can edit")
  await choose("Access of the workspace", "No access")
  // Each change of the crew names the old relation and then the new one. "Has access" gives
  // "reader", the first relation available, before "Can edit" raises it.
  expect(changes).toEqual([
    "crew editor reader",
    "crew removed",
    "workspace reader",
    "workspace editor",
    "workspace null"
  ])
})

it("shares nothing with a workspace that can be given nothing", async () => {
  // Without a first relation there is nothing to give, so the choice must not be reported at all.
  const changes = await open({ availableWorkspaceRelations: [] })
  await choose("Access of the workspace", "Has access")
  expect(changes).toEqual([])
})
