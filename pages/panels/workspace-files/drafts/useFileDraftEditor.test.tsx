/*
 * Runs useFileDraftEditor in a browser, with plain inputs in place of code editors and a
 * FileDrafts store kept in memory. The test plays the disk: calling setFile is how a new version
 * of the file arrives, while the save operation only answers with an outcome. Typing goes through
 * change into the draft under the key "plan", leaving the field flushes it, and the assertions
 * read both the field and the store.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { keepInMemory } from "../../../service/kept/index.ts"
import type { LoadedFile, SaveOutcome } from "./FileDraft.ts"
import { FileDrafts } from "./FileDrafts.ts"
import { useFileDraftEditor } from "./useFileDraftEditor.ts"

/**
 * Succeeds whatever it gets and answers with digest 2, so a draft based on digest 1 moves on to 2
 * before any editor has been told of that version.
 */
const operation = async (): Promise<SaveOutcome> => ({ type: "saved", digest: "2" })

/** A field in place of the editor, and a file that others tell of when the test says so. */
async function openEditor(save: () => Promise<SaveOutcome>) {
  const drafts = new FileDrafts(keepInMemory())
  let tell: ((file: LoadedFile) => void) | undefined
  let bringBack: (() => boolean) | undefined
  function Editor() {
    const [file, setFile] = useState<LoadedFile>({ text: "old", digest: "1" })
    tell = setFile
    const editor = useFileDraftEditor({ drafts, draftKey: "plan", file, operation: save })
    return (
      <>
        <input
          aria-label="Text"
          value={editor.draft?.text ?? file.text}
          onChange={({ target }) => editor.change(target.value)}
          onBlur={editor.flush}
        />
        <output>{editor.isConflictShown ? "Conflict" : ""}</output>
        <button onClick={() => editor.change("old, typed late", "old")}>Tell late</button>
        <button onClick={() => (bringBack = editor.discard())}>Drop</button>
      </>
    )
  }
  await mount(<Editor />)
  return {
    drafts,
    tell: (file: LoadedFile) => tell?.(file),
    bringBack: () => bringBack?.(),
    field: page.getByLabelText("Text")
  }
}

it("goes on from what it has saved while the file is still told as it was", async () => {
  const { drafts, tell, field } = await openEditor(operation)
  await field.fill("new")
  await userEvent.tab()
  await expect.poll(() => drafts.get("plan")).toMatchObject({ saved: true, baseDigest: "2" })
  // The same content once more, as when another tab begins to follow the file.
  tell({ text: "old", digest: "1" })
  // The draft's base is 2 by now, so digest 1 counts as outdated: it neither replaces the text nor
  // raises a conflict.
  await expect.element(field).toHaveValue("new")
  await field.fill("newer")
  await expect.element(page.getByRole("status")).toBeEmptyDOMElement()
  tell({ text: "new", digest: "2" })
  await expect.element(field).toHaveValue("newer")
  // Digest 3 is neither the draft's base of 2 nor an outdated one. That is a conflict, and the
  // typed text stays.
  tell({ text: "by the agent", digest: "3" })
  await expect.element(page.getByRole("status")).toHaveTextContent("Conflict")
  await expect.element(field).toHaveValue("newer")
})

it("saves nothing over a version that came while an edit was on its way, and brings dropped edits back", async () => {
  const save = vi.fn(async (): Promise<SaveOutcome> => ({ type: "failed" }))
  const { drafts, tell, bringBack, field } = await openEditor(save)
  tell({ text: "by the agent", digest: "2" })
  await expect.element(field).toHaveValue("by the agent")
  // This edit went into "old" while the file is already "by the agent", so change begins the draft
  // on a base that does not match digest 2. It is in conflict from its first moment, which keeps
  // autosave from writing it.
  await page.getByRole("button", { name: "Tell late" }).click()
  await expect.element(page.getByRole("status")).toHaveTextContent("Conflict")
  await page.getByRole("button", { name: "Drop" }).click()
  await expect.element(field).toHaveValue("by the agent")
  expect(bringBack()).toBe(true)
  await expect.element(field).toHaveValue("old, typed late")
  await expect.element(page.getByRole("status")).toHaveTextContent("Conflict")
  expect(save).not.toHaveBeenCalled()
  drafts.set("plan", { text: "newer", baseDigest: "2" })
  // Another draft has taken the key since then, and bringing the old one back would overwrite it.
  expect(bringBack()).toBe(false)
  expect(drafts.get("plan")?.text).toBe("newer")
})

it("shows what was saved until each editor of the file knows of it, but for those that nobody tells", async () => {
  const drafts = new FileDrafts(keepInMemory())
  const tell = new Map<string, (file: LoadedFile) => void>()
  function Editor({
    name,
    isCurrent,
    digest
  }: {
    name: string
    isCurrent: boolean
    digest: string
  }) {
    const [file, setFile] = useState<LoadedFile>({ text: "old", digest })
    tell.set(name, setFile)
    const editor = useFileDraftEditor({ drafts, draftKey: "plan", file, isCurrent, operation })
    return (
      <input
        aria-label={name}
        value={editor.draft?.text ?? file.text}
        onChange={({ target }) => editor.change(target.value)}
        onBlur={editor.flush}
      />
    )
  }
  await mount(
    <>
      <Editor name="Hidden" isCurrent={false} digest="0" />
      <Editor name="First" isCurrent digest="1" />
      <Editor name="Second" isCurrent digest="1" />
    </>
  )
  const second = page.getByLabelText("Second")
  await second.fill("new")
  await userEvent.tab()
  await expect.poll(() => drafts.get("plan")).toMatchObject({ saved: true })
  // First has digest 2 now and stops waiting, but Second still holds "old". Were the draft cleared
  // here, Second would fall back to that text.
  tell.get("First")?.({ text: "new", digest: "2" })
  await expect.element(page.getByLabelText("First")).toHaveValue("new")
  await expect.element(second).toHaveValue("new")
  expect(drafts.get("plan")).toMatchObject({ saved: true })
  // No current editor is behind any more, so the draft goes and the field shows the same text from
  // the file. Hidden still has digest 0, but with isCurrent false it never began to wait.
  tell.get("Second")?.({ text: "new", digest: "2" })
  await expect.poll(() => drafts.get("plan")).toBeUndefined()
  await expect.element(second).toHaveValue("new")
})
