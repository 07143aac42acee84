import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../design-system/gallery/mount.tsx"
import { DirectoryFileEditor, type DirectoryFileEditorProps } from "./DirectoryFileEditor.tsx"
import type { EditorFile } from "./EditorFile.ts"
import { ExampleDirectory } from "./examples/ExampleDirectory.tsx"

const aFile = (path: string, file?: Partial<EditorFile>): EditorFile => ({
  path,
  content: `Text of ${path}`,
  ...file
})
const skill = [aFile("SKILL.md"), aFile("docs/a.md"), aFile("docs/b.md")]

const showEditor = (props: Partial<DirectoryFileEditorProps>) =>
  mount(
    <div data-testid="frame" style={{ height: 400, width: 700 }}>
      <ExampleDirectory
        files={skill}
        renderFile={({ file, isReadOnly, onChange }) => (
          <textarea
            aria-label="Text"
            value={file.content}
            readOnly={isReadOnly}
            onChange={(event) => onChange(event.currentTarget.value)}
          />
        )}
        {...props}
      />
    </div>
  )

const rowOf = (name: string) => page.getByRole("treeitem", { name, exact: true })
const names = () =>
  Array.from(document.querySelectorAll("[role=treeitem]"), (row) => row.textContent)
const textShown = () => (page.getByLabelText("Text").element() as HTMLTextAreaElement).value
const focusedName = () => document.activeElement?.textContent
const focusedField = () => expect.element(page.getByRole("textbox", { name: /^(Path|Name) / }))

it("is used by keys alone", async () => {
  const onRenamePath = vi.fn()
  const onDeletePath = vi.fn()
  await showEditor({ fileTreeVisibility: "open", onRenamePath, onDeletePath })
  expect(names()).toEqual(["docs", "a.md", "b.md", "SKILL.md"])
  expect(textShown()).toBe("Text of SKILL.md")

  await userEvent.tab()
  await userEvent.tab()
  await userEvent.tab()
  await expect.poll(focusedName).toBe("SKILL.md")
  await userEvent.keyboard("{Home}{ArrowRight}{Enter}")
  expect(textShown()).toBe("Text of docs/a.md")
  await userEvent.keyboard("{ArrowLeft}{ArrowLeft}")
  expect(names()).toEqual(["docs", "SKILL.md"])

  // A directory takes its files along, and the active one stays open.
  await userEvent.keyboard("{F2}")
  await focusedField().toHaveFocus()
  await userEvent.keyboard("SKILL.md")
  await expect.element(page.getByText("A file or folder is in the way.")).toBeVisible()
  await userEvent.keyboard("{Enter}{Control>}a{/Control}ref/old{Enter}")
  await expect.poll(focusedName).toBe("old")
  expect(onRenamePath.mock.calls).toEqual([
    [{ entryType: "directory", oldPath: "docs", newPath: "ref/old" }]
  ])
  expect(textShown()).toBe("Text of docs/a.md")

  await userEvent.keyboard("{Delete}")
  await userEvent.click(page.getByRole("button", { name: "Delete" }))
  await expect.poll(names).toEqual(["SKILL.md"])
  await expect.poll(focusedName).toBe("SKILL.md")
  expect(onDeletePath.mock.calls).toEqual([[{ entryType: "directory", path: "ref/old" }]])
  expect(textShown()).toBe("Text of SKILL.md")
})

it("keeps directories without files to itself", async () => {
  const host = { onWriteFile: vi.fn(), onRenamePath: vi.fn(), onDeletePath: vi.fn() }
  await showEditor({ files: [], fileTreeVisibility: "open", ...host })
  await expect.element(page.getByText("No files yet")).toBeVisible()
  await userEvent.click(page.getByRole("button", { name: "New file" }))
  await focusedField().toHaveFocus()
  await userEvent.keyboard("{Escape}")
  await userEvent.click(page.getByRole("button", { name: "New folder" }))
  await focusedField().toHaveFocus()
  await userEvent.keyboard("drafts/new{Enter}")
  await expect.poll(focusedName).toBe("new")
  await userEvent.click(rowOf("new"), { button: "right" })
  await userEvent.click(page.getByRole("menuitem", { name: "Rename" }))
  await focusedField().toHaveFocus()
  await userEvent.keyboard("old{Enter}")
  await expect.poll(names).toEqual(["drafts", "old"])
  await userEvent.keyboard("{Home}{Delete}")
  await expect.poll(names).toEqual([])
  for (const tell of Object.values(host)) expect(tell).not.toHaveBeenCalled()
})

it("writes a new file where the menu was opened, and text where it belongs", async () => {
  const onWriteFile = vi.fn()
  await showEditor({ onWriteFile })
  await userEvent.click(rowOf("a.md"), { button: "right" })
  await userEvent.click(page.getByRole("menuitem", { name: "New file" }))
  await focusedField().toHaveValue("docs/untitled.md")
  await focusedField().toHaveFocus()
  // Going on elsewhere keeps what was typed.
  await userEvent.keyboard("c")
  await userEvent.click(page.getByLabelText("Text"))
  await expect.poll(names).toEqual(["docs", "a.md", "b.md", "c.md", "SKILL.md"])
  await userEvent.type(page.getByLabelText("Text"), "x")
  expect(onWriteFile.mock.calls).toEqual([
    ["docs/c.md", ""],
    ["docs/c.md", "x"]
  ])
})

it.each([
  { typed: "Button.jsx", path: "docs/Button.jsx" },
  { typed: "notes.v2.md", path: "docs/notes.v2.md" },
  { typed: ".env", path: "docs/.env" }
])("takes $typed as it was typed", async ({ typed, path }) => {
  const onWriteFile = vi.fn()
  await showEditor({ onWriteFile })
  await userEvent.click(rowOf("a.md"), { button: "right" })
  await userEvent.click(page.getByRole("menuitem", { name: "New file" }))
  await focusedField().toHaveFocus()
  await userEvent.keyboard(`${typed}{Enter}`)
  await expect.poll(() => onWriteFile.mock.calls).toEqual([[path, ""]])
})

it("says at once what its host can't keep", async () => {
  const onWriteFile = vi.fn()
  await showEditor({ fileTreeVisibility: "open", onWriteFile, canHavePath: () => false })
  await userEvent.click(page.getByRole("button", { name: "New file" }))
  await focusedField().toHaveFocus()
  await userEvent.keyboard("a{Enter}")
  await expect.element(page.getByText(/^This can’t be a path/)).toBeVisible()
  await focusedField().toHaveFocus()
  expect(onWriteFile).not.toHaveBeenCalled()
})

it("moves by dragging and by the menu, but never over another file", async () => {
  const onRenamePath = vi.fn()
  const files = [...skill, aFile("a.md"), aFile("ref/c.md")]
  await showEditor({ files, onRenamePath })
  await userEvent.dragAndDrop(rowOf("b.md"), rowOf("ref"))
  await expect.poll(names).toEqual(["docs", "a.md", "ref", "b.md", "c.md", "a.md", "SKILL.md"])
  await userEvent.dragAndDrop(rowOf("a.md").last(), rowOf("docs"))
  await userEvent.click(rowOf("a.md").last(), { button: "right" })
  await userEvent.click(page.getByRole("menuitem", { name: "Move to" }))
  await expect.element(page.getByRole("menuitem", { name: "ref" })).toBeVisible()
  expect(page.getByRole("menuitem", { name: "docs" }).elements()).toEqual([])
  await userEvent.click(page.getByRole("menuitem", { name: "ref" }))
  expect(onRenamePath.mock.calls).toEqual([
    [{ entryType: "file", oldPath: "docs/b.md", newPath: "ref/b.md" }],
    [{ entryType: "file", oldPath: "a.md", newPath: "ref/a.md" }]
  ])
})

it("changes nothing that is there to be read", async () => {
  await showEditor({ isReadOnly: true })
  expect(page.getByRole("button", { name: "New file" }).elements()).toEqual([])
  await userEvent.click(rowOf("a.md"))
  await userEvent.keyboard("{F2}{Delete}")
  await userEvent.click(rowOf("a.md"), { button: "right" })
  expect(page.getByRole("textbox").elements()).toEqual([page.getByLabelText("Text").element()])
  expect(page.getByRole("menu").elements()).toEqual([])
  await expect.element(page.getByLabelText("Text")).toHaveAttribute("readonly")
})

/** A host whose files an assistant writes, at the press of a button. */
function Writing() {
  const [files, setFiles] = useState(skill)
  const write = (path: string) =>
    setFiles(files.map((file) => (file.path === path ? aFile(path, { content: "More" }) : file)))
  return (
    <>
      {skill.map(({ path }) => (
        <button key={path} onClick={() => write(path)}>{`Write ${path}`}</button>
      ))}
      <div style={{ height: 300 }}>
        <DirectoryFileEditor
          files={files}
          isGenerating
          renderFile={({ file }) => <output>{`${file.path}: ${file.content}`}</output>}
        />
      </div>
    </>
  )
}

it("follows what the assistant writes until somebody chooses a file", async () => {
  await mount(<Writing />)
  const shown = expect.element(page.getByRole("status"))
  await shown.toHaveTextContent("docs/b.md: Text of docs/b.md")
  await userEvent.click(page.getByRole("button", { name: "Write docs/a.md" }))
  await shown.toHaveTextContent("docs/a.md: More")
  await userEvent.click(rowOf("SKILL.md"))
  await userEvent.click(page.getByRole("button", { name: "Write docs/b.md" }))
  await shown.toHaveTextContent("SKILL.md: Text of SKILL.md")
})

it.each([
  { fileTreeVisibility: "auto", files: skill.slice(0, 1), isShown: false },
  { fileTreeVisibility: "auto", files: skill, isShown: true },
  { fileTreeVisibility: "closed", files: skill, isShown: false },
  { fileTreeVisibility: "open", files: skill.slice(0, 1), isShown: true }
] as const)("$fileTreeVisibility shows the tree: $isShown", async ({ isShown, ...props }) => {
  await showEditor(props)
  expect(page.getByRole("tree").elements()).toHaveLength(isShown ? 1 : 0)
})

it("hides and shows a tree that can be toggled", async () => {
  await showEditor({ fileTreeVisibility: "toggleable" })
  await userEvent.click(page.getByRole("button", { name: "Hide the files" }))
  expect(page.getByRole("tree").elements()).toEqual([])
  await userEvent.click(page.getByRole("button", { name: "Show the files" }))
  await expect.element(page.getByRole("tree")).toBeVisible()
})

const resize = (width: number) => {
  ;(page.getByTestId("frame").element() as HTMLElement).style.width = `${width}px`
}

it("gives a narrow window to the text until the tree is opened to choose a file", async () => {
  await showEditor({ fileTreeVisibility: "toggleable" })
  await expect.element(page.getByRole("tree")).toBeVisible()
  resize(400)
  const toggle = page.getByRole("button", { name: "Show the files" })
  await expect.element(toggle).toBeVisible()
  expect(page.getByRole("tree").elements()).toEqual([])
  expect(page.getByLabelText("Text").element().getBoundingClientRect().left).toBeLessThan(50)

  await userEvent.click(toggle)
  await userEvent.click(rowOf("a.md"))
  await expect.element(toggle).toHaveFocus()
  expect(textShown()).toBe("Text of docs/a.md")
  expect(page.getByRole("tree").elements()).toEqual([])
  resize(700)
  await expect.element(page.getByRole("tree")).toBeVisible()
})
