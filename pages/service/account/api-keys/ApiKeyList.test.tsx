/*
 * Walks through replacing and deleting one key in the mounted list, with a fake service that
 * records what it is asked. Both the questions and the requests are checked, so a request sent
 * before the confirmation would fail the test.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import type { ApiKey } from "#shared/service/apiKey.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../examples/answerService.ts"
import { aSession } from "../examples/aSession.ts"
import { ExampleAccount } from "../examples/ExampleAccount.tsx"
import { ApiKeyList } from "./ApiKeyList.tsx"

it("replaces and deletes a key only after a question that names it", async () => {
  const key: ApiKey = { id: "k1", name: "Laptop", ending: "x7Qa", createdAt: new Date(0) }
  let keys = [key]
  const asked = answerService({
    "user.session": () => aSession(),
    "apiKey.listApiKeys": () => keys,
    "apiKey.rotate": () => ({ secret: "oska_new" }),
    "apiKey.delete": () => {
      // The empty text can appear only if the list is read again after the deletion.
      keys = []
    }
  })
  // Reads of the list are left out, since their number is not the point here.
  const changes = () => asked.filter((call) => !call.startsWith("apiKey.list"))
  await mount(
    <ExampleAccount>
      <ApiKeyList />
    </ExampleAccount>
  )

  const replace = page.getByRole("button", { name: "Replace Laptop …x7Qa" })
  await replace.click()
  // The question has to carry the full label, name and ending together.
  await expect.element(page.getByText(/The old key of “Laptop …x7Qa” stops/)).toBeVisible()
  await page.getByRole("button", { name: "Cancel" }).click()
  // Cancelling must leave the service without any request to change the key.
  expect(changes()).toEqual([])

  await replace.click()
  await page.getByRole("button", { name: "Replace key" }).click()
  await expect.element(page.getByText("oska_new")).toBeVisible()
  await page.getByRole("button", { name: "Done" }).click()
  await page.getByRole("button", { name: "Delete Laptop …x7Qa" }).click()
  await page.getByRole("button", { name: "Delete key" }).click()
  await expect.element(page.getByText("There are no keys.")).toBeVisible()
  expect(changes()).toEqual(['apiKey.rotate {"id":"k1"}', 'apiKey.delete {"id":"k1"}'])
})
