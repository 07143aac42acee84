/*
 * Mounts the title field in a browser and drives it with real keys and made-up paste events. The
 * tests follow the text that the owner receives: how emojis are chosen and deleted, and how the
 * length limit treats pasting, typing and choosing. The last one checks the search for a trigger
 * by itself, without a field.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { CustomEmojiTitleInput, type CustomEmojiTitleInputProps } from "./CustomEmojiTitleInput.tsx"
import { findCustomEmojiTriggerBeforeCaret } from "./titleTrigger.ts"

const emoji = { asset: "a", description: null, tags: [], aliasOf: null }
const catalog = { boat: emoji, boathouse: emoji, keeper: emoji }

function paste(text: string): void {
  const clipboardData = new DataTransfer()
  clipboardData.setData("text/plain", text)
  const event = new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true })
  document.activeElement?.dispatchEvent(event)
}

/**
 * Plays the owner that keeps the value. The returned function reads the title of the latest
 * render, which is why the tests poll it.
 */
async function mountTitle(props: Partial<CustomEmojiTitleInputProps>) {
  let title = props.value ?? ""
  function Title() {
    const [value, setValue] = useState(title)
    title = value
    return (
      <CustomEmojiTitleInput
        label="Title"
        catalog={catalog}
        hasAutoFocus
        {...props}
        value={value}
        onChange={setValue}
      />
    )
  }
  await mount(<Title />)
  return () => title
}

it("is selected as a whole at first, and keeps emojis as shortcodes", async () => {
  const title = await mountTitle({ value: "Old" })
  // The first letter replaces the selected `Old`. Choosing `keeper` adds a space, so the `s`
  // stands apart from it.
  await userEvent.keyboard("The :boat: and :kee{Enter}s")
  await expect.poll(title).toBe("The :boat: and :keeper: s")
  // One press each for the `s`, the space and the whole emoji.
  await userEvent.keyboard("{Backspace}{Backspace}{Backspace}")
  await expect.poll(title).toBe("The :boat: and ")
})

it("takes of a paste what fits into the room of the selection", async () => {
  const title = await mountTitle({ value: "12345", maxLength: 8 })
  // All five characters are selected, so the full eight are free: `ab`, a space for the break, and
  // `cdefg`. Afterwards the title is full and `more` adds nothing.
  paste("ab\ncdefghij")
  await expect.poll(title).toBe("ab cdefg")
  paste("more")
  await expect.poll(title).toBe("ab cdefg")
})

it("can be shortened when it is too long, but not lengthened", async () => {
  const title = await mountTitle({ value: "1234567890", maxLength: 5 })
  // The `x` is refused at ten characters, while Backspace may go to nine although that is still
  // above five.
  await userEvent.keyboard("{End}x{Backspace}")
  await expect.poll(title).toBe("123456789")
})

it("does not offer an emoji again that does not fit", async () => {
  const title = await mountTitle({ value: "", maxLength: 5 })
  // Both `boat` and `boathouse` match. Choosing the first would give `:boat:`, six characters
  // where five are allowed, so the typed text stays and the list closes.
  await userEvent.keyboard(":bo")
  await expect.element(page.getByRole("option")).toHaveLength(2)
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("listbox")).not.toBeInTheDocument()
  await expect.poll(title).toBe(":bo")
})

// Carets and starts are document positions, and the text begins at 1 inside the title node. In `a
// :bo` the colon has index 2 and so position 3. No trigger is found when a letter touches the
// colon from before, when one follows the caret, or when the query is empty.
it.each([
  { before: "a :bo", after: "", caret: 6, start: 3 },
  { before: "a:bo", after: "", caret: 5, start: undefined },
  { before: ":bo", after: "x", caret: 4, start: undefined },
  { before: ":", after: "", caret: 1, start: undefined }
])("finds in $before|$after a trigger at $start", ({ before, after, caret, start }) => {
  expect(findCustomEmojiTriggerBeforeCaret(before, after, caret)?.start).toBe(start)
})
