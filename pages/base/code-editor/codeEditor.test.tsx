/*
 * Runs both editors in a browser and checks what a user or a host would notice: edits told,
 * scrolling, selection, colours and focus. `open` mounts a host that holds the props, waits for
 * the editor and returns it with `change`. As `change` renders before it returns, a test can read
 * the editor on the next line. What comes later, such as colours, is polled, with long timeouts
 * where the editor must first load.
 */
import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import { useState } from "react"
import { flushSync } from "react-dom"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../design-system/gallery/mount.tsx"
import { FileCodeEditor, type FileCodeEditorProps } from "./FileCodeEditor.tsx"
import { FileDiffEditor, type FileDiffEditorProps } from "./FileDiffEditor.tsx"

/**
 * Line n holds the number n, and no empty line follows: `countTo(3)` is "1\n2\n3".
 */
const countTo = (last: number) =>
  Array.from({ length: last }, (_, index) => `${index + 1}`).join("\n")

/** An editor of ten lines' height. `change` gives it other props, as its host would. */
async function open(first: Partial<FileCodeEditorProps>) {
  let editor: Editor.IStandaloneCodeEditor | undefined
  let change: ((props: Partial<FileCodeEditorProps>) => void) | undefined
  function Host() {
    const [props, setProps] = useState(first)
    // Without `flushSync` React would render later, and the checks right after a change would
    // still see the old state. New props go over the earlier ones, so a test names only what
    // changes.
    change = (next) => flushSync(() => setProps((shown) => ({ ...shown, ...next })))
    return (
      <div style={{ height: 200, width: 500 }}>
        <FileCodeEditor
          fileName="numbers.ts"
          label="Numbers"
          content=""
          onMount={(mounted) => {
            // The test's props come after this one, so an `onMount` among them would replace it,
            // and `open` would wait until its time is up.
            editor = mounted
          }}
          {...props}
        />
      </div>
    )
  }
  await mount(<Host />)
  // The component shows a loading state until its module is there, so `onMount` comes some time
  // after the mount.
  await expect.poll(() => editor, { timeout: 50_000 }).toBeDefined()
  return { editor: editor!, change: change! }
}

it("tells each edit, and keeps what is written while a late answer comes", async () => {
  const told: string[] = []
  // The version tells an answer to an edit from a new text: the same version may be late, a higher
  // one counts.
  const syncIdentifier = { id: "numbers", version: 1, origin: "host" }
  const { editor, change } = await open({
    content: "\uFEFFone\r\n",
    syncIdentifier,
    onChange: (content) => told.push(content)
  })
  editor.focus()
  // Keys go to the element that has the focus, so this must hold before anything is typed.
  expect(document.activeElement).toBeInstanceOf(HTMLTextAreaElement)
  editor.setPosition({ lineNumber: 2, column: 1 })
  await userEvent.keyboard("ab")
  // One call for each key, with the byte order mark and the Windows line ending still in place.
  // `getValue` below leaves the mark out.
  expect(told).toEqual(["\uFEFFone\r\na", "\uFEFFone\r\nab"])

  // The host answers the first key when the second is already typed. The version is still 1, so
  // "ab" must not shrink to "a".
  change({ content: told[0]! })
  expect(editor.getValue()).toBe("one\r\nab")
  change({ content: "zero\r\none\r\nab", syncIdentifier: { ...syncIdentifier, version: 2 } })
  expect(editor.getValue()).toBe("zero\r\none\r\nab")
  expect(editor.getPosition()).toEqual({ lineNumber: 3, column: 3 })
  expect(told).toHaveLength(2)
})

it("follows a text that is being written until the user scrolls", async () => {
  const { editor, change } = await open({ content: countTo(30), isGenerating: true })
  // At the end, the part scrolled away and the visible height add up to the whole height.
  const isAtEnd = () =>
    editor.getScrollTop() + editor.getLayoutInfo().height === editor.getScrollHeight()
  expect(isAtEnd()).toBe(true)
  change({ content: countTo(60) })
  expect(isAtEnd()).toBe(true)

  editor.setScrollTop(100)
  change({ content: countTo(90) })
  expect(editor.getScrollTop()).toBe(100)

  // These are two changes on purpose. In one, `isGenerating` would stay true throughout, and no
  // new run would begin that follows the text again.
  change({ isGenerating: false })
  change({ content: countTo(120), isGenerating: true })
  expect(isAtEnd()).toBe(true)
})

it("shows a passage in the middle, and a long one from its start", async () => {
  const { editor, change } = await open({
    content: countTo(200),
    revealLine: 100,
    revealStartColumn: 1,
    revealEndLine: 102,
    revealEndColumn: 1
  })
  const firstLine = () => editor.getVisibleRanges()[0]!.startLineNumber
  expect(editor.getSelection()).toMatchObject({ startLineNumber: 100, endLineNumber: 102 })
  // Three lines in a view of ten leave several above them. The bounds let the first line be 91 to
  // 98, as the exact place is not what counts.
  expect(firstLine()).toBeGreaterThan(90)
  expect(firstLine()).toBeLessThan(99)

  change({ revealLine: 50 })
  // Above it is room for the headings that stay in sight.
  expect(firstLine()).toBe(47)
  // The explicit `undefined` overwrites the earlier end column. The passage is then incomplete,
  // and the view stays where it was.
  change({ revealLine: 10, revealEndColumn: undefined })
  expect(firstLine()).toBe(47)
})

it("shows the placeholder in empty files only", async () => {
  const { editor, change } = await open({ content: "1" })
  editor.updateOptions({ placeholder: "Write here" })
  const placeholder = page.getByText("Write here")
  change({ fileName: "empty.ts", content: "" })
  await expect.element(placeholder).toBeVisible()
  change({ fileName: "numbers.ts", content: "1" })
  await expect.element(placeholder).not.toBeInTheDocument()
})

/**
 * Takes the first piece that is exactly this text apart from spaces around it, so "b" is not found
 * inside a longer word. Without a match it gives undefined, and the poll goes on.
 */
const colourOf = (text: string) => {
  const piece = Array.from(document.querySelectorAll(".view-line span span")).find(
    (span) => span.textContent.trim() === text
  )
  return piece && getComputedStyle(piece).color
}

it("colours code as answers do, also elements in a script", async () => {
  await open({ fileName: "Name.tsx", content: "const name = <b>Ada</b>" })
  // The text can be drawn before its grammar has come, so the colours are asked for until they are
  // right. A tag name has the colour of a keyword.
  await expect
    .poll(() => [colourOf("const"), colourOf("b")], { timeout: 50_000 })
    .toEqual(["rgb(137, 50, 97)", "rgb(137, 50, 97)"])
})

it("leads the focus to the side that is seen", async () => {
  let change: ((options: FileDiffEditorProps["options"]) => void) | undefined
  function Host() {
    // At this width the editor could choose the inline view by itself, so only `renderSideBySide`
    // may decide.
    const [options, setOptions] = useState<FileDiffEditorProps["options"]>({
      renderSideBySide: true,
      useInlineViewWhenSpaceIsLimited: false
    })
    change = (next) => flushSync(() => setOptions((shown) => ({ ...shown, ...next })))
    return (
      <div style={{ height: 200, width: 700 }}>
        <FileDiffEditor
          fileName="a.txt"
          original="one"
          modified="two"
          originalLabel="Before"
          modifiedLabel="After"
          options={options}
        />
      </div>
    )
  }
  await mount(<Host />)
  const before = page.getByRole("textbox", { name: "Before" })
  await expect.element(before, { timeout: 50_000 }).toBeInTheDocument()
  const input = before.element() as HTMLElement
  input.focus()
  // The original side loses its width here, which makes its input inert and hands its focus to the
  // modified side.
  change!({ renderSideBySide: false })
  await expect.element(page.getByRole("textbox", { name: "After" })).toHaveFocus()
  expect(input.inert).toBe(true)
  change!({ renderSideBySide: true })
  // The input changes back when the editor tells of its new layout, which need not be at once.
  await expect.poll(() => input.inert).toBe(false)
})
