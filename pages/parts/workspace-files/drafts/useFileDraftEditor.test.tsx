/*
 * Plays through a draft that is saved, edited again and then overtaken by a foreign change. A
 * plain input stands for the editor, a fake save always gives digest 2, and the test itself
 * decides when the component hears of a new file.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import type { LoadedFile, SaveOutcome } from "./FileDraft.ts"
import { FileDrafts } from "./FileDrafts.ts"
import { useFileDraftEditor } from "./useFileDraftEditor.ts"

/** A field in place of the editor, and a file that others tell of when the test says so. */
async function openEditor(save: () => Promise<SaveOutcome>) {
  const drafts = new FileDrafts({ read: async () => [], write: async () => {} })
  // Each render puts the state's setter here, so it can be called once the editor is mounted.
  let tell: ((file: LoadedFile) => void) | undefined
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
      </>
    )
  }
  await mount(<Editor />)
  return { drafts, tell: (file: LoadedFile) => tell?.(file), field: page.getByLabelText("Text") }
}

it("goes on from what it has saved while the file is still told as it was", async () => {
  const { drafts, tell, field } = await openEditor(async () => ({ type: "saved", digest: "2" }))
  await field.fill("new")
  // Leaving the field fires onBlur, and with it the flush that starts the save.
  await userEvent.tab()
  await expect.poll(() => drafts.get("plan")).toMatchObject({ saved: true, baseDigest: "2" })
  // The same content once more, as when another tab begins to follow the file.
  tell({ text: "old", digest: "1" })
  await expect.element(field).toHaveValue("new")
  await field.fill("newer")
  await expect.element(page.getByRole("status")).toBeEmptyDOMElement()
  // This is the draft's own save coming back, with the digest it already has as its base, so the
  // newer text stays.
  tell({ text: "new", digest: "2" })
  await expect.element(field).toHaveValue("newer")
  // No save here has given digest 3, so this one is a conflict.
  tell({ text: "by the agent", digest: "3" })
  await expect.element(page.getByRole("status")).toHaveTextContent("Conflict")
  await expect.element(field).toHaveValue("newer")
})
