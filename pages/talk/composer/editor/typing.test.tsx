/*
 * Tests of the editor in a real browser, driven by keys, text and composition rather than by calls
 * into its state. Most of them mount an editor through mountEditor, act through the helpers it
 * returns, and compare getContent with the expected runs of text and chips. The others look at
 * what is on screen: the placeholder, the height of the field and the side on which a line begins.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { EMPTY_SLASH_NODE_ATTRS } from "../content/composerSchema.ts"
import type { ChipRun } from "../content/EditorContent.ts"
import { mountEditor, textContent } from "./examples/mountEditor.tsx"
import { InternalRichTextEditor } from "./InternalRichTextEditor.tsx"
import { useCommandTriggers } from "./triggers/useCommandTriggers.ts"

const chip: ChipRun = {
  type: "slash",
  content: { ...EMPTY_SLASH_NODE_ATTRS, selectedLabel: "Plan", selectedValue: "plan" }
}

// Typed Markdown comes back as Markdown. Characters that formatted nothing are escaped, as in
// 2\*3\*4, while underscores inside a word stay bare. Enter between paragraphs gives a blank line,
// Shift and Enter a single line end. Backspace right after "- " undoes the list and leaves the two
// characters as escaped text.
it.each([
  { typed: "**Bold** and `code`", content: "**Bold** and `code`" },
  { typed: "snake_case_name 2*3*4", content: "snake_case_name 2\\*3\\*4" },
  { typed: "_x_ of `__init__`", content: "\\_x\\_ of `__init__`" },
  { typed: "src/**/*.ts lib/**/*.ts", content: "src/\\*\\*/\\*.ts lib/\\*\\*/\\*.ts" },
  { typed: "int *p = a*b, *gladly*", content: "int \\*p = a\\*b, *gladly*" },
  { typed: "# Title{Enter}text", content: "# Title\n\ntext" },
  { typed: "- one{Enter}two{Enter}{Enter}after", content: "* one\n* two\n\nafter" },
  { typed: "```ts{Enter}a{Enter}{Enter}after", content: "```ts\na\n\n```\n\nafter" },
  { typed: "one{Shift>}{Enter}{/Shift}two", content: "one\ntwo" },
  { typed: "- {Backspace}", content: "\\- " }
])("writes $typed as $content", async ({ typed, content }) => {
  const { editor, press } = await mountEditor()
  await press(typed)
  expect(editor.getContent()).toEqual(textContent(content))
})

it.each([
  "__init__ of lib/**/*.ts, _x_ and *y*",
  "# a{Enter}- `b`{Enter}1) **c**{Enter}  > \\d",
  "a{Shift>}{Enter}{Enter}{/Shift}```js b"
])("leaves all characters of %s where nothing is formatted", async (typed) => {
  const { editor, press } = await mountEditor({ isPlainText: true })
  await press(typed)
  // Enter has to become a line end first, for the second pattern deletes whatever is left in
  // braces, such as the Shift marks.
  const written = typed.replaceAll("{Enter}", "\n").replaceAll(/\{.*?\}/g, "")
  expect(editor.getContent()).toEqual(textContent(written))
  // Setting the content that was just read must change nothing, or a restored text would differ
  // from the typed one.
  editor.setContent(editor.getContent())
  expect(editor.getContent()).toEqual(textContent(written))
})

it("opens a list by key only where a word could begin", async () => {
  const onTrigger = vi.fn<(position: number) => void>()
  function Triggers() {
    useCommandTriggers([{ key: "/", onTrigger }])
    return null
  }
  const { editor, type } = await mountEditor({ children: <Triggers />, initialContent: [chip] })
  await type("/a/ /")
  // The chip and the space after it put the cursor at 3, where the first slash triggers. It is not
  // written, so "a" ends at 4 and the second slash, inside a word, stays as text. After the space
  // the cursor is at 6 and the third triggers again.
  expect(onTrigger.mock.calls).toEqual([[3], [6]])
  // Text put in by a call takes the same path as a key: the list opens and no slash is written.
  editor.typeText("/")
  expect(onTrigger).toHaveBeenCalledTimes(3)
  expect(editor.getContent()).toEqual([chip, { type: "text", content: "a/ " }])
})

it("deletes a chip with its space, and tells which file went with it", async () => {
  const deleted = vi.fn<(id: string) => void>()
  const { editor, press } = await mountEditor({
    initialContent: [{ type: "text", content: "See " }, chip],
    deleteFileByInlinePositionId: deleted
  })
  // One step left passes both the chip and its space, so the x lands in front of the chip. At the
  // end, one Backspace then takes chip and space together.
  await press("{ArrowLeft}x{End}{Backspace}")
  expect(editor.getContent()).toEqual(textContent("See x"))
  expect(deleted.mock.calls).toEqual([["plan"]])
  await press("{Control>}z{/Control}")
  // Asks only for the chip, so it does not matter what else a single undo brings back.
  expect(editor.getContent()).toContainEqual(chip)
})

it.each([true, false])("asks for the file of a chip that undo brings back: %s", async (isThere) => {
  const file: ChipRun = { ...chip, content: { ...chip.content, slashType: "inline-file" } }
  const { editor, press } = await mountEditor({
    initialContent: [{ type: "text", content: "See " }, file],
    // The answer decides the chip's fate: with false, undo must not leave a chip whose file is
    // gone.
    restoreFileByInlinePositionId: () => isThere
  })
  await press("{Backspace}{Control>}z{/Control}")
  const see = { type: "text", content: "See " }
  expect(editor.getContent()).toEqual(isThere ? [see, file] : [see])
})

it("leaves keys and line ends to an input method", async () => {
  const onKeyDown = vi.fn<(event: KeyboardEvent) => boolean>(() => false)
  const { editor, field, press, compose, commit } = await mountEditor({
    onKeyDown,
    placeholder: "Ask anything"
  })
  const shown = () => (field.element() as HTMLElement).dataset.placeholder
  expect(shown()).toBe("Ask anything")
  // Unfinished text already hides the placeholder, though nothing is committed yet.
  await compose("に")
  expect(shown()).toBeUndefined()
  await compose("にほ")
  // This Enter belongs to the composition, so onKeyDown must not hear of it; the one after the
  // commit must arrive exactly once.
  await press("{Enter}")
  expect(onKeyDown).not.toHaveBeenCalled()
  await commit("日本")
  expect(editor.getContent()).toEqual(textContent("日本"))
  await press("{Enter}")
  expect(onKeyDown).toHaveBeenCalledTimes(1)
})

/**
 * Changes the placeholder by state, so the same mounted editor has to take up the new one.
 */
function Field() {
  const [placeholder, setPlaceholder] = useState("Ask anything")
  return (
    <>
      <InternalRichTextEditor label="Message" placeholder={placeholder} />
      <button onClick={() => setPlaceholder("Ask Ada")}>Ada</button>
    </>
  )
}

it("shows another placeholder as soon as it is given one", async () => {
  await mount(<Field />)
  await userEvent.click(page.getByRole("button", { name: "Ada" }))
  const field = page.getByRole("textbox", { name: "Message" })
  await expect.element(field).toHaveAttribute("data-placeholder", "Ask Ada")
})

// A space is added only where one is needed: not after a space or an opening bracket. The
// transcript is trimmed first, so a blank one leaves the text untouched.
it.each([
  { before: "say", transcript: " hello ", after: "say hello" },
  { before: "say ", transcript: "hello", after: "say hello" },
  { before: "say (", transcript: "hello", after: "say (hello" },
  { before: "say", transcript: "  ", after: "say" }
])("puts dictated $transcript after $before", async ({ before, transcript, after }) => {
  const { editor } = await mountEditor({ initialContent: textContent(before) })
  editor.insertTranscriptInRichInput({ transcript })
  expect(editor.getContent()).toEqual(textContent(after))
})

it("begins a line on the side of its first letter, and without one on the page's", async () => {
  // The direction is set on the whole document, which other tests share, hence the reset in
  // finally.
  document.documentElement.dir = "rtl"
  try {
    const { editor, field: locator, press } = await mountEditor()
    const field = locator.element()
    // Looks up the text node afresh on each call, for typing may replace it. True when the line
    // starts right of the field's middle, which is the starting side of a page that runs from
    // right to left.
    const isAtEnd = () => {
      const line = document.createRange()
      line.selectNodeContents(field.querySelector("p")!.firstChild!)
      const { left, right } = field.getBoundingClientRect()
      return line.getBoundingClientRect().left > (left + right) / 2
    }
    // Taken while the field is empty: the first character must not make it taller.
    const height = field.clientHeight
    await press("/")
    // A slash has no direction of its own, so the line follows the page. The letter "a" then turns
    // it to the left.
    expect(isAtEnd()).toBe(true)
    expect(field.clientHeight).toBe(height)
    await press("a")
    expect(isAtEnd()).toBe(false)
    expect(editor.getContent()).toEqual(textContent("/a"))
  } finally {
    document.documentElement.dir = ""
  }
})
