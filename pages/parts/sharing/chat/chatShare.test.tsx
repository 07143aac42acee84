/*
 * Runs the share dialog in a real browser against made-up answers. The first two tests go through
 * `ChatShareDialog` and compare the requests that change something; the last mounts `ShareDialog`
 * alone, to decide by hand when a request fails. What would go to the clipboard lands in a
 * variable, which is emptied before each test.
 */
import { useState } from "react"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import {
  SivoDialog,
  SivoDialogContent,
  SivoInternalToaster
} from "../../../base/design-system/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { answerSharing } from "../examples/answerSharing.ts"
import { ChatShareDialog } from "./ChatShareDialog.tsx"
import { ShareDialog } from "./ShareDialog.tsx"

let clipboard: string
beforeEach(() => {
  clipboard = ""
  // Both ways of writing are replaced, because a link that is still being made is written as an
  // item, while a finished one may go as text.
  vi.spyOn(navigator.clipboard, "writeText").mockImplementation(async (text) => {
    clipboard = text
  })
  vi.spyOn(navigator.clipboard, "write").mockImplementation(async ([item]) => {
    // The item holds a promise of its text, so this waits until the link is made, and rejects if
    // it never is.
    clipboard = await (await item!.getType("text/plain")).text()
  })
})
afterEach(() => vi.restoreAllMocks())

async function open(service: Parameters<typeof answerSharing>[0]) {
  const calls = answerSharing(service)
  await mount(
    <ExampleAccount>
      <SivoDialog open>
        <ChatShareDialog chat={{ id: "chat", projectId: "dairy" }} title="Cheese" />
      </SivoDialog>
    </ExampleAccount>
  )
  // Gives a function, so that the calls are read when a test checks them. Requests that only load
  // are left out.
  return () => calls.filter((call) => /create|toggle/.test(call))
}

/**
 * The button's name changes once the link is copied, and the locator has to find it under both.
 */
const copy = page.getByRole("button", { name: /Copy link|Link copied/ })
const link = "https://oska.test/chat/copy"

it("publishes and copies with one click, and takes the copy back", async () => {
  const changes = await open({})
  await expect.element(copy).toBeVisible()
  // Clicks on the element itself don't wait for the page, so the second comes before the service
  // can have answered.
  const button = copy.element() as HTMLElement
  button.click()
  button.click()
  await expect.element(page.getByRole("textbox", { name: "Link to the copy" })).toHaveValue(link)
  await vi.waitFor(() => expect(clipboard).toBe(link))
  await page.getByRole("button", { name: "Stop sharing" }).click()
  await expect.element(page.getByRole("textbox")).not.toBeInTheDocument()
  await copy.click()
  await expect.element(page.getByRole("textbox")).toHaveValue(link)
  // Two quick clicks made one copy. Sharing again after the stop switches the same copy on instead
  // of creating another.
  expect(changes()).toEqual([
    'chatShare.create {"chatId":"chat","projectId":"dairy"}',
    'chatShare.toggle {"copyId":"copy","chatId":"chat","enabled":false}',
    'chatShare.toggle {"copyId":"copy","chatId":"chat","enabled":true}'
  ])
})

it("says when nothing was shared, and can try again", async () => {
  const changes = await open({ refuses: true })
  // The second round shows that a failed request isn't kept: each click must reach the service, so
  // the count grows from 1 to 2.
  for (const attempt of [1, 2]) {
    await copy.click()
    await expect
      .element(page.getByRole("alert"))
      .toHaveTextContent("The chat couldn’t be shared. Try again.")
    await vi.waitFor(() => expect(changes()).toHaveLength(attempt))
  }
  expect(clipboard).toBe("")
})

it("tells also whoever has closed the dialog that the chat is still shared", async () => {
  answerSharing()
  // Stays open until the test rejects it, which leaves time to close the dialog first.
  const { promise, reject } = Promise.withResolvers<never>()
  function Chat() {
    // Escape can close the dialog only if its open state really changes, so the test component
    // holds it.
    const [isOpen, setIsOpen] = useState(true)
    return (
      <SivoDialog open={isOpen} onOpenChange={setIsOpen}>
        <SivoDialogContent>
          <ShareDialog
            chatId="chat"
            projectId={null}
            title="Cheese"
            share={{ exists: true, copy: { id: "copy", visibility: "public" } }}
            needsVisibilityResync={false}
            createShare={() => promise}
            toggleShare={() => promise}
            onCopyLink={() => Promise.resolve(true)}
          />
        </SivoDialogContent>
      </SivoDialog>
    )
  }
  await mount(
    <ExampleAccount>
      <Chat />
      <SivoInternalToaster />
    </ExampleAccount>
  )
  await page.getByRole("button", { name: "Stop sharing" }).click()
  await userEvent.keyboard("{Escape}")
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument()
  // Only now does the request fail. The alert in the dialog is gone with it, so the text has to
  // come from the toaster.
  reject(new Error("Refused"))
  await expect.element(page.getByText("The chat is still shared. Try again.")).toBeVisible()
})
