/*
 * Mounts the composer in a browser and checks what becomes of a draft on closing, sending, refusal
 * and late dictation. Four cases go through `openChat`, which ties a `ChatInput` to a `ChatDraft`
 * and its store, and read the result back through `storedDraft`, under a different account name
 * per case. The other two share a store in memory, because they must steer the loading or put two
 * drafts on one store. What is typed reaches the store some time later, hence the polling with
 * `vi.waitFor`.
 */
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { openAnew } from "../../../service/kept/examples/openAnew.ts"
import { keepInMemory } from "../../../service/kept/index.ts"
import { ChatInput } from "../form/ChatInput.tsx"
import type { ChatInputHandle } from "../form/ChatInputHandle.ts"
import { buildUploadedLocalFile } from "../input-data/ChatInputFile.ts"
import type { ReviewComment } from "../input-data/ReviewComment.ts"
import { ChatDraft } from "./ChatDraft.ts"
import type { ComposerDrafts, StoredDraft } from "./composerDrafts.ts"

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

/** As a page that begins anew has them. */
const openDrafts = (personId: string): ComposerDrafts =>
  openAnew("drafts", aSession({ user: { ...aSession().user, id: personId } }))

/**
 * `onSubmit` answers with a promise that `takeUp` settles, so a sent message stays undecided for
 * as long as a case needs. Waiting for the store and then focusing comes before the return, since
 * the cases type at once and `userEvent.keyboard` writes to whatever has the focus.
 */
async function openChat(personId: string, chatId = "chat") {
  const answer = Promise.withResolvers<boolean>()
  const handle: { current: ChatInputHandle | null } = { current: null }
  const store = openDrafts(personId)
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

/**
 * Opens another store at each call and waits until it is loaded, so the answer does not come from
 * the store object that the composer is writing to.
 */
async function storedDraft(personId: string, chatId = "chat"): Promise<StoredDraft | undefined> {
  const drafts = openDrafts(personId)
  await drafts.whenLoaded()
  return drafts.read(chatId)
}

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
  // The file went in with `data:,` as its data and comes back with an empty string: the bytes are
  // not part of a draft.
  expect(again.composer.getValues()).toMatchObject({
    message: text("Half a thought"),
    files: [{ name: "plan.png", b64Data: "" }],
    reviewComments: [comment]
  })
  // Closed first, so that `field` finds a single textbox once the composer of the other account is
  // there.
  again.close()
  await openChat("ben")
  await expect.element(field).toHaveTextContent("")
})

it("keeps what a link has put in while the drafts were still read", async () => {
  const drafts = keepInMemory<StoredDraft>()
  let isLoaded = false
  // Reading and writing stay those of the memory store; `isLoaded` alone is replaced, so that the
  // test decides when loading ends.
  const store = { ...drafts, isLoaded: () => isLoaded }
  const handle: { current: ChatInputHandle | null } = { current: null }
  await mount(<ChatInput ref={handle} draft={new ChatDraft("new", store)} onSubmit={() => true} />)
  handle.current?.setValues({ message: text("Of a link") })
  isLoaded = true
  // Setting a local variable tells nobody. The store is touched under another name, which leaves
  // the draft under test alone.
  drafts.forget("another")
  await vi.waitFor(() =>
    expect(drafts.read("new")?.serializedMessage).toBe(JSON.stringify(text("Of a link")))
  )
})

it("keeps a message until the chat has taken it up, and what was typed meanwhile after that", async () => {
  const { composer, draft, store, takeUp } = await openChat("cleo", "new")
  await userEvent.keyboard("Sent{Enter}")
  await userEvent.keyboard("next")
  expect(composer.getValues().message).toEqual(text("next"))
  // The store must hold more than the field does: the undecided message, a blank line, then the
  // new words. The backslashes are doubled because the text is compared as JSON, where a line
  // break is written as `\n`.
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
  // A move must not leave a second entry behind under the old name.
  expect(store.find()).toHaveLength(1)
})

it("gives a refused message back to whoever has gone to another chat meanwhile", async () => {
  const { close, draft, takeUp } = await openChat("fred")
  await userEvent.keyboard("Refused{Enter}")
  // No composer shows the draft when the refusal comes, so the draft itself has to bring the
  // message back into the store.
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
  // Compares the whole text, since the check of the field before it would also pass if the message
  // stood there twice.
  await vi.waitFor(async () =>
    expect((await storedDraft("dora"))?.serializedMessage).toBe(JSON.stringify(text("Refused")))
  )
})

// Both start from "half a". The arrow moves the cursor and leaves the text as `complete` expects
// it, so "Half a sentence." replaces it. The "!" makes it "half a!", which no longer matches, and
// the typed text stays.
it.each([
  { keys: "{ArrowLeft}", draft: "Half a sentence." },
  { keys: "!", draft: "half a!" }
])(
  "gets the last words of a voice, unless somebody has written on: $keys",
  async ({ keys, draft }) => {
    const store = keepInMemory<StoredDraft>()
    const left = new ChatDraft("chat", store)
    const close = await mount(<ChatInput draft={left} onSubmit={() => true} />)
    await userEvent.click(field)
    await userEvent.keyboard("half a")
    close()
    await vi.waitFor(() => expect(store.read("chat")).toBeDefined())
    // The same chat, opened anew.
    await mount(<ChatInput draft={new ChatDraft("chat", store)} onSubmit={() => true} />)
    await expect.element(field).toHaveTextContent("half a")
    await userEvent.click(field)
    await userEvent.keyboard(keys)
    // Called on the draft whose composer is closed. The draft on show was given nothing in common
    // with it but the store and the chat's name.
    left.complete(text("half a"), text("Half a sentence."))
    await expect.element(field).toHaveTextContent(draft)
    await vi.waitFor(() =>
      expect(store.read("chat")?.serializedMessage).toBe(JSON.stringify(text(draft)))
    )
  }
)
