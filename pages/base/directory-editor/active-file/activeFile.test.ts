import { expect, it } from "vitest"
import type { EditorFile } from "../EditorFile.ts"
import { chooseFileAfterDelete } from "./chooseActiveFile.ts"
import { getLatestChangedGeneratedFile } from "./getLatestChangedGeneratedFile.ts"

const aFile = (path: string, content = "", capabilities = {}): EditorFile => ({
  path,
  content,
  capabilities
})

it("follows the last file that has got new text", () => {
  const previous = new Map([
    ["a.md", "a"],
    ["b.md", "b"],
    ["same.md", "same"]
  ])
  const latest = (...files: EditorFile[]) => getLatestChangedGeneratedFile(files, previous)?.path
  const unchanged = aFile("same.md", "same")
  expect(latest(aFile("a.md", "a2"), aFile("b.md", "b2"), unchanged)).toBe("b.md")
  expect(latest(aFile("a.md", "a2"), aFile("new.md", " \n"))).toBe("a.md")
  expect(latest(aFile("new.md", "new"), aFile("b.md", "b2", { canSelect: false }))).toBe("new.md")
  expect(latest(aFile("b.md", "b2", { canEdit: false }), unchanged)).toBeUndefined()
})

it("leaves a deleted file for a pinned one, or else the first", () => {
  const [a, b, c] = [aFile("a.md"), aFile("docs/b.md"), aFile("c.md")]
  const after = (path: string, activeFile: EditorFile | undefined, pinnedPaths: string[] = []) =>
    chooseFileAfterDelete({
      activeFile,
      deletedEntry: { entryType: path.endsWith(".md") ? "file" : "directory", path },
      files: [a, b, c],
      pinnedPaths
    })
  expect(after("c.md", b)).toBe(b)
  expect(after("docs", b)).toBe(a)
  expect(after("docs", b, ["docs/b.md", "c.md"])).toBe(c)
  expect(after("a.md", undefined)).toBe(b)
})
