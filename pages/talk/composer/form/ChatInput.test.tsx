/*
 * Drives a mounted composer in a real browser through keys, clicks and devtools commands, then
 * checks what was submitted, what the form holds and what the page shows. Each test gets its
 * composer from `mountComposer`, which puts the focus into the field, so keys land there without a
 * click. What the page shows is awaited with `expect.element`, which retries, while `sent` and
 * `getValues()` are read at once unless wrapped in `waitFor`.
 */
import { expect, it, vi } from "vitest"
import { cdp, page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { FORM_DEFAULT_VALUES, type ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { CHAT_INPUT_SETTINGS } from "../settings/ChatInputSettings.ts"
import { ChatInput, type ChatInputProps } from "./ChatInput.tsx"
import type { ChatInputHandle } from "./ChatInputHandle.ts"
import { MAX_CONTENT_LENGTH } from "./chatInputSchema.ts"

const text = (content: string) => [{ type: "text" as const, content }]

/**
 * The given props come after the recording `onSubmit`, so a test that passes its own replaces it,
 * and `sent` then stays empty.
 */
async function mountComposer(props: Partial<ChatInputProps> = {}) {
  const sent: ChatInputRecord[] = []
  const handle: { current: ChatInputHandle | null } = { current: null }
  await mount(
    <ChatInput
      ref={handle}
      onSubmit={(record) => {
        sent.push(record)
        return true
      }}
      {...props}
    />
  )
  handle.current?.focus()
  return {
    sent,
    field: page.getByRole("textbox", { name: "Message" }),
    send: page.getByRole("button", { name: "Send" }),
    get composer() {
      if (!handle.current) throw new Error("The composer is gone")
      return handle.current
    }
  }
}

it("sends everything up to the last key before Enter, and is empty then", async () => {
  const { sent, field, send } = await mountComposer()
  await expect.element(send).toBeDisabled()
  await userEvent.keyboard("a{Enter}")
  // Shift and Enter break the line, the next Enter sends, and the last one meets an empty field.
  // Four presses of Enter in this test therefore leave two records.
  await userEvent.keyboard("First line{Shift>}{Enter}{/Shift}second{Enter}{Enter}")
  expect(sent.map(({ message }) => message)).toEqual([text("a"), text("First line\nsecond")])
  await expect.element(field).toHaveTextContent("")
  await expect.element(send).toBeDisabled()
})

it("leaves Enter to an input method", async () => {
  const { sent, field } = await mountComposer()
  // Opens a composition as an input method would. The Enter that follows belongs to it; only after
  // `insertText` has committed the two characters does Enter send.
  await cdp().send("Input.imeSetComposition", { text: "にほ", selectionStart: 2, selectionEnd: 2 })
  await userEvent.keyboard("{Enter}")
  expect(sent).toEqual([])
  await cdp().send("Input.insertText", { text: "日本" })
  await expect.element(field).toHaveTextContent("日本")
  await userEvent.keyboard("{Enter}")
  expect(sent.map(({ message }) => message)).toEqual([text("日本")])
})

it("brings a refused message back, before what was typed since", async () => {
  // Stays open until the test settles it, so that the field can empty and new text can be typed
  // before the refusal arrives.
  const answer = Promise.withResolvers<boolean>()
  const { composer, field } = await mountComposer({
    onSubmit: () => answer.promise,
    defaultValues: { message: text("Refused"), quote: "A quote" }
  })
  await userEvent.keyboard("{Enter}")
  await expect.element(field).toHaveTextContent("")
  await userEvent.keyboard("newer")
  answer.resolve(false)
  // The text returns only after the promise's handlers have run, hence the wait. The two texts are
  // joined by a blank line, and the quote is back as well.
  await vi.waitFor(() =>
    expect(composer.getValues()).toMatchObject({
      message: text("Refused\n\nnewer"),
      quote: "A quote"
    })
  )
})

it("stops the answer at the second Escape only, and sends nothing until then", async () => {
  const onStopGenerating = vi.fn()
  const { sent } = await mountComposer({ isGenerating: true, onStopGenerating })
  const note = page.getByText(/^The answer is still being written/)
  // The first Enter finds no text, so nothing is held back and no note appears. With "next" in the
  // field, the same key brings the note.
  await userEvent.keyboard("{Enter}next")
  await expect.element(note).not.toBeInTheDocument()
  await userEvent.keyboard("{Enter}")
  await expect.element(note).toBeVisible()
  await userEvent.keyboard("{Escape}")
  expect(onStopGenerating).not.toHaveBeenCalled()
  await userEvent.keyboard("{Escape}")
  expect(onStopGenerating).toHaveBeenCalledOnce()
  expect(sent).toEqual([])
})

it("lets people write on after they have pressed the button that stops the answer", async () => {
  const { field } = await mountComposer({ isGenerating: true, onStopGenerating: () => {} })
  await userEvent.click(page.getByRole("button", { name: "Stop the answer" }))
  await userEvent.keyboard("shorter")
  await expect.element(field).toHaveTextContent("shorter")
})

it("says that it waits for files, to whoever presses Enter, until they are there", async () => {
  const file = {
    is: "local-file" as const,
    localAttachmentId: "1",
    type: "text" as const,
    name: "plan.txt",
    mimeType: "text/plain",
    size: 5,
    b64Data: ""
  }
  const { composer, sent } = await mountComposer({
    defaultValues: { files: [{ ...file, upload: { status: "uploading", progress: 0.5 } }] }
  })
  const note = page.getByText(/^The files are still being uploaded/)
  await userEvent.keyboard("Look{Enter}")
  await expect.element(note).toBeVisible()
  const reference = { referenceType: "storage_url", storageUrl: "/plan" } as const
  composer.setFiles(() => [{ ...file, upload: { status: "uploaded", reference } }])
  await expect.element(note).not.toBeInTheDocument()
  await userEvent.keyboard("{Enter}")
  expect(sent).toHaveLength(1)
})

it("writes on in the text after the files' dialog", async () => {
  const { field } = await mountComposer({ onFiles: () => {} })
  const input = document.querySelector<HTMLInputElement>("input[type=file]")!
  // Keeps the browser's file dialog from opening, which would stand in the way of the keys, and
  // counts the clicks.
  const opened = vi.fn((event: Event) => event.preventDefault())
  input.addEventListener("click", opened)
  await page.getByRole("button", { name: "Attach files" }).click()
  // The space matters: with the focus still on the button it would press it again, and `opened`
  // would count two calls.
  await userEvent.keyboard("two words")
  await expect.element(field).toHaveTextContent("two words")
  expect(opened).toHaveBeenCalledOnce()
})

it("sets back at Escape what the user may change, while nothing is written", async () => {
  const chosen = { id: "one", name: "One" }
  const { composer } = await mountComposer({
    settings: {
      ...CHAT_INPUT_SETTINGS,
      projects: { access: "write" },
      libraries: { access: "read" }
    },
    defaultValues: { mode: "think" }
  })
  // Projects may be written and libraries only read, so the second Escape drops the project and
  // keeps the library. The mode goes back to "think", which this composer began with.
  composer.setValues({ mode: "fast", project: chosen, libraries: [chosen], message: text("Text") })
  await userEvent.keyboard("{Escape}")
  expect(composer.getValues()).toMatchObject({ mode: "fast", project: chosen })
  composer.setValues({ message: [] })
  await userEvent.keyboard("{Escape}")
  expect(composer.getValues()).toEqual({
    ...FORM_DEFAULT_VALUES,
    mode: "think",
    libraries: [chosen]
  })
})

it("brings back earlier messages with the arrows, and never in place of a text", async () => {
  const { composer, field } = await mountComposer({
    getPromptHistory: () => [text("First"), text("Second")]
  })
  await userEvent.keyboard("{ArrowUp}")
  await expect.element(field).toHaveTextContent("Second")
  // History runs from oldest to newest: up leads from "Second" to "First" and stays there at one
  // more press, down leads to "Second" and then to the empty field.
  await userEvent.keyboard("{ArrowUp}{ArrowUp}")
  await expect.element(field).toHaveTextContent("First")
  await userEvent.keyboard("{ArrowDown}{ArrowDown}")
  await expect.element(field).toHaveTextContent("")
  // Once the recalled text is changed it counts as the user's own, and neither arrow replaces it.
  await userEvent.keyboard("{ArrowUp}, changed{ArrowUp}{ArrowDown}")
  expect(composer.getValues().message).toEqual(text("Second, changed"))
})

it("tells that a message is too long, until it no longer is", async () => {
  const { composer, sent, send } = await mountComposer({
    defaultValues: { message: text("Short") }
  })
  const notice = page.getByText(/^This is too long for one message/)
  // The text has only five characters, so it is the annotation that carries the message over the
  // limit: what goes along counts too.
  composer.setValues({ annotations: [{ id: "1", comment: "a".repeat(MAX_CONTENT_LENGTH) }] })
  await expect.element(notice).toBeVisible()
  await expect.element(send).toBeDisabled()
  composer.setValues({ annotations: [] })
  await expect.element(notice).not.toBeInTheDocument()
  await userEvent.keyboard("{Enter}")
  expect(sent).toHaveLength(1)
})
