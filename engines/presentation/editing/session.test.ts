/*
 * Follows two edits of one slide through a session, out to a file and back. The deck is written
 * and read again to see both changes, then everything is undone and the result is held against the
 * original bytes.
 */
import { unzipSync } from "fflate"
import { expect, it } from "vitest"
import { shape, textBox } from "../fixtures/deckElements.ts"
import { writeDeck } from "../fixtures/writeDeck.ts"
import { readPptx } from "../reading/deck/readPptx.ts"
import { writePptx } from "../writing/writePptx.ts"
import { createEditorSession } from "./session/EditorSession.ts"

it("writes an edit into its part alone, and nothing after it was undone", () => {
  const file = writeDeck({ slides: [[textBox("Fish"), shape({ id: 7 })], [shape({})]] })
  const session = createEditorSession(readPptx(file, { isEditable: true }))
  const [box, other] = session.document.slides[0]!.shapes
  const text = box?.kind === "shape" ? box.textBody! : undefined
  session.apply({
    kind: "replaceTextRunPlainText",
    handle: text!.paragraphs[0]!.runs[0]!.handle!,
    text: " Fish & chips"
  })
  session.apply({
    kind: "setShapeTransform",
    handle: other!.handle!,
    offsetX: 1,
    offsetY: 2,
    width: 3,
    height: 4
  })
  const saved = writePptx(session.document)
  const before = unzipSync(file)
  const after = unzipSync(saved)
  // Compares unpacked contents, so how the parts were compressed plays no role. It goes through
  // the names of the new archive only.
  const changed = Object.keys(after).filter(
    (name) => !Buffer.from(after[name]!).equals(before[name]!)
  )
  expect(changed).toEqual(["ppt/slides/slide1.xml"])
  const [first, second] = readPptx(saved).slides[0]!.shapes
  expect(first).toMatchObject({ textBody: { paragraphs: [{ runs: [{ text: " Fish & chips" }] }] } })
  expect(second).toMatchObject({ transform: { offsetX: 1, offsetY: 2, width: 3, height: 4 } })

  session.undo()
  session.undo()
  // The whole file is compared here, not part by part. Two `apply` calls made two steps, so a
  // third `undo` finds nothing.
  expect(writePptx(session.document)).toEqual(new Uint8Array(file))
  expect(session.undo()).toMatchObject({ ok: false, code: "empty-undo-stack" })
})
