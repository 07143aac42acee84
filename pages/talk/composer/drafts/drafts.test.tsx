import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ChatInput } from "../form/ChatInput.tsx"
import type { ChatInputHandle } from "../form/ChatInputHandle.ts"
import { buildUploadedLocalFile } from "../input-data/ChatInputFile.ts"
import { ChatDraft, type Outbox } from "./ChatDraft.ts"
import { DraftStore } from "./DraftStore.ts"
import { openDraftStorage } from "./openDraftStorage.ts"

const text = (content: string) => [{ type: "text" as const, content }]
const field = page.getByRole("textbox", { name: "Message" })

const plan = buildUploadedLocalFile({
  localAttachmentId: "plan",
  type: "image",
  name: "plan.png",
  mimeType: "image/png",
  size: 9,
  b64Data: "data:,",
  storageUrl: "https://files/plan.png",
  preview: { type: "browser_read_url", url: "/api/file/plan.png" }
})

class TestOutbox implements Outbox {
  hasUnsent = false
  tell = () => {}
  readonly subscribe = (listener: () => void) => {
    this.tell = listener
    return () => {}
  }
}

/** A page that begins anew: it knows of drafts only what is stored. */
async function openChat(accountId: string, chatId = "chat") {
  const outbox = new TestOutbox()
  const answer = Promise.withResolvers<boolean>()
  const handle: { current: ChatInputHandle | null } = { current: null }
  const store = new DraftStore(openDraftStorage(accountId))
  const draft = new ChatDraft(chatId, store, outbox)
  const close = await mount(
    <ChatInput ref={handle} draft={draft} onSubmit={() => answer.promise} />
  )
  await vi.waitFor(() => expect(store.isLoaded()).toBe(true))
  handle.current?.focus()
  return {
    close,
    draft,
    composer: handle.current as unknown as ChatInputHandle,
    takeUp: (isTakenUp: boolean) => {
      outbox.hasUnsent = isTakenUp
      answer.resolve(isTakenUp)
    },
    /** The service has the message. */
    take: () => {
      outbox.hasUnsent = false
      outbox.tell()
    }
  }
}

const storedDraft = async (accountId: string, chatId = "chat") =>
  (await openDraftStorage(accountId).getItem())?.[chatId]

it("finds again what was typed, with its files, for the same account and chat only", async () => {
  const first = await openChat("ann")
  first.composer.setFiles(() => [plan])
  await userEvent.keyboard("Half a thought")
  first.close()
  await vi.waitFor(async () => expect(await storedDraft("ann")).toBeDefined())
  const again = await openChat("ann")
  expect(again.composer.getValues()).toMatchObject({
    message: text("Half a thought"),
    files: [{ name: "plan.png", b64Data: "" }]
  })
  again.close()
  await openChat("ben")
  await expect.element(field).toHaveTextContent("")
})

it("keeps a sent message until the service has it, and what was typed meanwhile after that", async () => {
  const { composer, draft, takeUp, take } = await openChat("cleo", "new")
  await userEvent.keyboard("Sent{Enter}")
  takeUp(true)
  await userEvent.keyboard("next")
  expect(composer.getValues().message).toEqual(text("next"))
  await vi.waitFor(async () =>
    expect((await storedDraft("cleo", "new"))?.serializedMessage).toContain("Sent\\n\\nnext")
  )
  draft.moveTo("made")
  take()
  await vi.waitFor(async () => {
    expect(await storedDraft("cleo", "new")).toBeUndefined()
    expect((await storedDraft("cleo", "made"))?.serializedMessage).toBe(
      JSON.stringify(text("next"))
    )
  })
})

it("has a refused message once, in the composer and in the store", async () => {
  const { takeUp } = await openChat("dora")
  await userEvent.keyboard("Refused{Enter}")
  takeUp(false)
  await expect.element(field).toHaveTextContent("Refused")
  await vi.waitFor(async () =>
    expect((await storedDraft("dora"))?.serializedMessage).toBe(JSON.stringify(text("Refused")))
  )
})
