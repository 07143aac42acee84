/*
 * Renders a real answer and reads it back as spoken lines, which ties the reader to the markup
 * that messages actually produce.
 */
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { anAnswer, aText, MessageView } from "../examples/aMessageView.tsx"
import { readSpokenText } from "./readSpokenText.ts"

it("says a formula once, and no numbers of notes", async () => {
  const text = "So $k$ is small[^1].\n\n[^1]: In *March*."
  await mount(<MessageView message={anAnswer([aText(text)])} />)
  // The formula may be drawn after mounting, and reading earlier could miss it.
  await expect.poll(() => document.querySelector("math")).not.toBeNull()
  // Blocks add line breaks around themselves, so nested ones leave empty lines, which are dropped
  // here.
  const lines = readSpokenText(document.body).split("\n")
  expect(lines.map((line) => line.trim()).filter(Boolean)).toEqual(["So k is small.", "In March."])
})
