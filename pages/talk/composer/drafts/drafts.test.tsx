import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { DraftStore, openDraftStorage } from "../../../service/kept/index.ts"
import { ChatInput } from "../form/ChatInput.tsx"
import type { ChatInputHandle } from "../form/ChatInputHandle.ts"
import { buildUploadedLocalFile } from "../input-data/ChatInputFile.ts"
import type { ReviewComment } from "../input-data/ReviewComment.ts"
import { ChatDraft } from "./ChatDraft.ts"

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

/** A page that begins anew: it knows of drafts only what is stored. */
async function openChat(accountId: string, chatId = "chat") {
  const answer = Promise.withResolvers<boolean>()
  const handle: { current: ChatInputHandle | null } = { current: null }
  const store = new DraftStore(openDraftStorage(accountId))
  const draft = new ChatDraft(chatId, store)
  const close = await mount(
    <ChatInput ref={handle} draft={draft} onSubmit={() => answer.promise} />
  )
  await vi.waitFor(() => expect(store.isLoaded()).toBe(true))
  handle.current?.focus()
  return {
    close,
    draft,
    composer: handle.current as unknown as ChatInputHandle,
    store,
    takeUp: answer.resolve
  }
}

const storedDraft = async (accountId: string, chatId = "chat") =>
  (await openDraftStorage(accountId).getItem())?.[chatId]

const comment: ReviewComment = {
  id: "comment",
  type: "canvas",
  instruction: "Shorter",
  source: { type: "canvas", canvaId: "report", canvaType: "text", canvaVersion: 2 },
  anchor: { type: "text", selectedText: "late", textBefore: "came", textAfter: "" }
}

it("finds again what was typed, with files and comments, for the same account and chat only", async () => {
  const first = await openChat("ann")
  first.composer.setFiles(() => [plan])
  first.composer.setReviewComments(() => [comment])
  await userEvent.keyboard("Half a thought")
  first.close()
  await vi.waitFor(async () => expect(await storedDraft("ann")).toBeDefined())
  const again = await openChat("ann")
  expect(again.composer.getValues()).toMatchObject({
    message: text("Half a thought"),
    files: [{ name: "plan.png", b64Data: "" }],
    reviewComments: [comment]
  })
  again.close()
  await openChat("ben")
  await expect.element(field).toHaveTextContent("")
})

it("keeps what a link has put in while the drafts were still read", async () => {
  const storage = openDraftStorage("hana")
  const { promise: mayRead, resolve: read } = Promise.withResolvers<void>()
  const getItem = async () => {
    await mayRead
    return storage.getItem()
  }
  const store = new DraftStore({ ...storage, getItem })
  const handle: { current: ChatInputHandle | null } = { current: null }
  await mount(<ChatInput ref={handle} draft={new ChatDraft("new", store)} onSubmit={() => true} />)
  handle.current?.setValues({ message: text("Of a link") })
  read()
  await vi.waitFor(async () =>
    expect((await storedDraft("hana", "new"))?.serializedMessage).toBe(
      JSON.stringify(text("Of a link"))
    )
  )
})

async function openStoreOf(organization: string): Promise<DraftStore> {
  const store = new DraftStore(openDraftStorage(`eve ${organization}`, "eve"))
  await store.whenLoaded()
  return store
}

it("gives the drafts of older versions to the organization that opens their chat first", async () => {
  const old = { serializedMessage: JSON.stringify(text("Ours")), serializedFiles: "[]" }
  await openDraftStorage("eve").setItem({ new: old, other: old })
  expect((await openStoreOf("a")).get("new")).toEqual(old)
  await vi.waitFor(async () => expect(await storedDraft("eve", "new")).toBeUndefined())
  const b = await openStoreOf("b")
  expect([b.get("new"), b.get("other")]).toEqual([undefined, old])
  const again = await openStoreOf("a")
  expect(again.get("new")).toEqual(old)
})

it("leaves the drafts of another window alone until that is gone", async () => {
  const theirs = { serializedMessage: JSON.stringify(text("Theirs")), serializedFiles: "[]" }
  const { promise: isClosed, resolve: close } = Promise.withResolvers<void>()
  const closed = navigator.locks.request("window other", () => isClosed)
  await openDraftStorage("gus").getItem()
  const database = await new Promise<IDBDatabase>((resolve) => {
    const request = indexedDB.open("chat-drafts")
    request.addEventListener("success", () => resolve(request.result))
  })
  const drafts = database.transaction("drafts", "readwrite").objectStore("drafts")
  drafts.put(theirs, ["gus", "chat", "other"])
  expect(await storedDraft("gus")).toBeUndefined()
  close()
  await closed
  expect(await storedDraft("gus")).toEqual(theirs)
})

it("keeps a message until the chat has taken it up, and what was typed meanwhile after that", async () => {
  const { composer, draft, store, takeUp } = await openChat("cleo", "new")
  await userEvent.keyboard("Sent{Enter}")
  await userEvent.keyboard("next")
  expect(composer.getValues().message).toEqual(text("next"))
  await vi.waitFor(async () =>
    expect((await storedDraft("cleo", "new"))?.serializedMessage).toContain("Sent\\n\\nnext")
  )
  takeUp(true)
  draft.moveTo("made")
  await vi.waitFor(async () => {
    expect(await storedDraft("cleo", "new")).toBeUndefined()
    expect((await storedDraft("cleo", "made"))?.serializedMessage).toBe(
      JSON.stringify(text("next"))
    )
  })
  expect(store.find("")).toHaveLength(1)
})

it("gives a refused message back to whoever has gone to another chat meanwhile", async () => {
  const { close, draft, takeUp } = await openChat("fred")
  await userEvent.keyboard("Refused{Enter}")
  close()
  takeUp(false)
  await vi.waitFor(async () =>
    expect((await storedDraft("fred"))?.serializedMessage).toBe(JSON.stringify(text("Refused")))
  )
  await mount(<ChatInput draft={draft} onSubmit={() => true} />)
  await expect.element(field).toHaveTextContent("Refused")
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
