/*
 * Works the formatting toolbar of a mounted editor by keys and clicks in a browser. Each test
 * mounts its own editor and makes a selection by keyboard, since the toolbar needs one to appear.
 * The first three compare the content as Markdown text, the last follows the focus.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mountEditor, textContent } from "../examples/mountEditor.tsx"

it.each([
  { button: "Bold", content: "one **two**" },
  { button: "Code", content: "one `two`" }
])("formats the selection: $button", async ({ button, content }) => {
  const { editor, press } = await mountEditor({ initialContent: textContent("one two") })
  await press("{Shift>}{ArrowLeft}{ArrowLeft}{ArrowLeft}{/Shift}")
  await userEvent.click(page.getByRole("button", { name: button, exact: true }))
  expect(editor.getContent()).toEqual(textContent(content))
  // The arrow drops the selection. With none, only a cursor inside a link gives getToolbarTarget
  // something to return, so the toolbar goes.
  await press("{ArrowRight}!")
  await expect.element(page.getByRole("toolbar")).not.toBeInTheDocument()
})

it("turns blocks from one kind into another", async () => {
  const { editor, press } = await mountEditor({ initialContent: textContent("> * one\n> * two") })
  await press("{Control>}a{/Control}")
  await userEvent.click(page.getByRole("button", { name: "Kind of paragraph: List" }))
  await userEvent.click(page.getByRole("menuitemradio", { name: "Numbered list" }))
  expect(editor.getContent()).toEqual(textContent("1. one\n2. two"))
})

it("sets a link, and takes it away where the cursor is in it", async () => {
  const { editor, press } = await mountEditor({ initialContent: textContent("one two") })
  await press("{Shift>}{ArrowLeft}{ArrowLeft}{ArrowLeft}{/Shift}")
  await userEvent.click(page.getByRole("button", { name: "Link" }))
  await press("a.org/x{Enter}")
  expect(editor.getContent()).toEqual(textContent("one [two](https://a.org/x)"))
  // Right puts the cursor at the end of the link, left puts it between "w" and "o", where both
  // neighbours carry the same link mark.
  await press("{ArrowRight}{ArrowLeft}")
  await userEvent.click(page.getByRole("button", { name: "Remove the link" }))
  expect(editor.getContent()).toEqual(textContent("one two"))
})

it("leads round the tools by the arrow keys, past what is off", async () => {
  const { press } = await mountEditor({ initialContent: textContent("one\n\ntwo") })
  await press("{Control>}{Shift>}{Home}{/Shift}{/Control}")
  await expect.element(page.getByRole("button", { name: "Link" })).toBeDisabled()
  // Left from the first tool goes round to the end. Link is off and is passed over, so Code gets
  // the focus.
  await userEvent.keyboard("{Tab}{ArrowLeft}")
  await expect.element(page.getByRole("button", { name: "Code", exact: true })).toHaveFocus()
  await userEvent.keyboard("{ArrowRight}")
  await expect.element(page.getByRole("button", { name: /^Kind of paragraph/ })).toHaveFocus()
})
