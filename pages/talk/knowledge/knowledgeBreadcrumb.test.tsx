/*
 * Checks in a browser that the popover reports a failed load of the documents, and that its button
 * loads them without reopening it.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../service/account/examples/answerService.ts"
import { KnowledgeBreadcrumb } from "./KnowledgeBreadcrumb.tsx"

const anEntry = (type: string, label: string, path: readonly string[]) => ({
  type,
  label,
  path,
  absolutePath: `/knowledge/${path.join("/")}`,
  description: null,
  managedBy: null,
  readOnly: false,
  updatedAt: null
})

const refusal = TRPCClientError.from({
  error: { code: -1, message: "", data: { code: "FORBIDDEN" } }
})

it("says when the documents don’t come, and asks again", async () => {
  // Read anew on each call of the fake service, so changing it later decides how the next request
  // ends.
  let isDown = true
  answerService({
    "knowledgeBase.listReaderEntries": () => {
      if (isDown) throw refusal
      return { entries: [anEntry("root", "Knowledge", []), anEntry("page", "Dairy", ["dairy"])] }
    }
  })
  // The root stands as the current document, so its label is the trigger's name.
  const current = { label: "Knowledge", path: [] }
  await mount(
    <KnowledgeBreadcrumb
      breadcrumbs={[]}
      current={current}
      onCrumb={() => {}}
      onSelect={() => {}}
    />
  )
  await page.getByRole("button", { name: "Knowledge" }).click()
  const tryAgain = page.getByRole("alert").getByRole("button", { name: "Try again" })
  // The failure has to be on screen before the service recovers; otherwise a request could succeed
  // and the button never appear.
  await expect.poll(() => tryAgain.query()).not.toBeNull()
  isDown = false
  await tryAgain.click()
  await expect.element(page.getByRole("treeitem", { name: "Dairy" })).toBeVisible()
})
