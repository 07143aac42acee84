/*
 * Lets two choices for the same element overlap and checks which of them shows. The answers are
 * held back by hand, so the second can fail while the first is still open.
 */
import { expect, it } from "vitest"
import { PendingFormats } from "../session/PendingFormats.ts"
import { unknownFormat } from "../text/model/EditedParagraph.ts"
import { withPendingElementFormats } from "./usePendingFormats.ts"

it("shows what was chosen last until the deck has it, and then the deck's own look again", async () => {
  const formats = new PendingFormats()
  const isBold = () =>
    withPendingElementFormats(
      { format: unknownFormat, align: null, isBulleted: false },
      formats.getSnapshot()
    ).format.bold
  // The first press asks for bold; the second already sees that and asks for the opposite.
  const answers = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  // Twice on the same button, faster than the deck answers.
  const presses = answers.map(({ promise }) =>
    formats.writePending({ elementIds: new Set(["a"]), patch: { bold: !isBold() } }, () => promise)
  )
  expect(isBold()).toBe(false)
  answers[1]!.reject(new Error("refused"))
  await expect(presses[1]).rejects.toThrow("refused")
  // The refused choice is gone, and the one before it shows again.
  expect(isBold()).toBe(true)
  answers[0]!.resolve()
  await presses[0]
  expect(isBold()).toBe(unknownFormat.bold)
})
