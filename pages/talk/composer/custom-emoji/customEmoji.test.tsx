/*
 * Runs the message editor in a real browser with a catalog of two emojis. One test covers what is
 * read in and given back, the other the whole way by keyboard from the colon to the choice.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mountEditor, textContent } from "../editor/examples/mountEditor.tsx"

const emoji = { asset: "a", description: null, tags: [], aliasOf: null }
const customEmojiCatalog = { boat: emoji, our_logo: emoji }

it("shows shortcodes as pictures and keeps them as text", async () => {
  const content = textContent("The :boat: of :nobody: and `:boat:` 2 * 3")
  const { editor, field } = await mountEditor({ initialContent: content, customEmojiCatalog })
  // Only `:boat:` in plain text counts: `nobody` is not in the catalog, and the second `:boat:` is
  // code.
  expect(field.element().querySelectorAll("[data-custom-emoji]")).toHaveLength(1)
  expect(editor.getContent()).toEqual(content)
  expect(editor.getPlainText()).toBe("The :boat: of :nobody: and :boat: 2 * 3")
})

it("offers emojis behind a colon, by keyboard alone", async () => {
  const { editor, field, press } = await mountEditor({ customEmojiCatalog })
  // The colon in 10:30 must not get in the way, and `lo` finds `our_logo` from its middle.
  await press("at 10:30 :lo")
  await expect.element(page.getByRole("option", { name: "our_logo" })).toBeVisible()
  const active = field.element().getAttribute("aria-activedescendant")
  expect(document.getElementById(active ?? "")?.textContent).toContain("our_logo")
  await press("{Enter}now")
  expect(editor.getContent()).toEqual(textContent("at 10:30 :our_logo: now"))
  // After Escape the list stays closed although `:boa` still matches `boat`, so Enter breaks the
  // line instead of choosing.
  await press(" :bo{Escape}a{Enter}")
  expect(editor.getPlainText()).toBe("at 10:30 :our_logo: now :boa\n")
})
