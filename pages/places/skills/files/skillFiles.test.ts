/*
 * Follows a skill's files from import to editing: picked files become form values, front matter is
 * written and read again, and names, sizes and paths are judged before a change is made. The files
 * are built in memory, and pick imitates what a folder input gives. Several tests share one path
 * context and one record of assets, so the functions under test must not change them.
 */
import { expect, it, vi } from "vitest"
import { MAX_SKILL_ASSET_BYTES } from "#shared/records/skills/limits.ts"
import {
  parseSkillDirectoryFiles,
  parseSkillFile,
  SkillFileNotUtf8,
  SkillFileTooLarge
} from "./parseSkillDirectoryFiles.ts"
import { deleteSkillEditorAssetPath, renameSkillEditorAssetPath } from "./skillAssetChanges.ts"
import { getSkillAssetsSizeErrorMessage, isEditableSkillAssetName } from "./skillAssets.ts"
import { validateSkillBodyContent, type TranslateSkillEditor } from "./skillBody.ts"
import {
  parseSkillFileContent,
  stringifySkill,
  stringifySkillFromValues
} from "./skillFileContent.ts"
import {
  getSkillFileTreePathContext,
  getSuggestedSkillFileTreePath,
  validateSkillFileTreeDirectoryPath,
  validateSkillFileTreeFilePath,
  validateSkillFileTreeRenamePath
} from "./skillFileTree.ts"

const skillText =
  "---\nname: Minutes\ndescription: Writes what was decided\n---\n\nDecisions first.\n"

/**
 * One byte for each character, which holds up to U+00FF. "ä" becomes the single byte 0xE4, and
 * with an "s" behind it that is not valid UTF-8.
 */
const latin1 = (text: string) => Uint8Array.from(text, (char) => char.charCodeAt(0))

/** By their paths in the picked folder. */
const pick = (files: Readonly<Record<string, string | Uint8Array<ArrayBuffer>>>): File[] =>
  Object.entries(files).map(([path, text]) =>
    Object.defineProperty(new File([text], path.split("/").at(-1)!), "webkitRelativePath", {
      value: path.includes("/") ? path : ""
    })
  )

// The two files left out fail at different steps: "logo.png" by its name, before it is read, and
// "old.txt" by its bytes, once decodeText gives null. Hidden paths are dropped earlier and are not
// reported. The backslash in the last path becomes a slash, so that file lands in "docs".
it("imports a folder without its name, and tells what is no text of the skill", async () => {
  const onFilesLeftOut = vi.fn<(paths: readonly string[]) => void>()
  const files = pick({
    "my-skill/SKILL.md": skillText,
    "my-skill/ref/notes.md": "Notes",
    "my-skill/Makefile": "all:",
    "my-skill/logo.png": "\u0000",
    "my-skill/old.txt": latin1("K\u00e4se"),
    "my-skill/.git/config.txt": "secret",
    "my-skill/__MACOSX/notes.md": "junk",
    [String.raw`my-skill/docs\a.MD`]: "A"
  })
  expect(await parseSkillDirectoryFiles(files, { onFilesLeftOut })).toEqual({
    title: "Minutes",
    description: "Writes what was decided",
    body: "Decisions first.\n",
    assets: { "docs/a.MD": "A", Makefile: "all:", "ref/notes.md": "Notes" }
  })
  expect(onFilesLeftOut.mock.calls).toEqual([[["logo.png", "old.txt"]]])
})

// The files are picked as c, b, a, but paths are sorted before the cut, so a.md and b.md stay.
// SKILL.md does not count towards the two.
it("keeps the first files when there are too many, and says so once", async () => {
  const onMaxAssetCountExceeded = vi.fn()
  const files = pick({ "c.md": "", "SKILL.md": skillText, "b.md": "", "a.md": "" })
  const options = { maxAssetCount: 2, onMaxAssetCountExceeded }
  const { assets } = await parseSkillDirectoryFiles(files, options)
  expect(Object.keys(assets)).toEqual(["a.md", "b.md"])
  expect(onMaxAssetCountExceeded).toHaveBeenCalledOnce()
})

// With two top folders no common root is taken off, so the entry file stays at "a/SKILL.md" and is
// not found. In the last case both paths become "b/c.md", and a map would silently keep one file
// of the two.
it.each([
  {
    when: "it has two top folders",
    paths: ["a/SKILL.md", "b/notes.md"],
    error: "missing SKILL.md"
  },
  {
    when: "a path leads out of it",
    paths: ["a/SKILL.md", "a/../b.md"],
    error: "invalid file path"
  },
  {
    when: "two files come to have one path",
    paths: ["a/SKILL.md", "a/b/c.md", String.raw`a/b\c.md`],
    error: "invalid file path"
  }
])("refuses a folder when $when", async ({ paths, error }) => {
  const files = pick(Object.fromEntries(paths.map((path) => [path, skillText])))
  await expect(parseSkillDirectoryFiles(files)).rejects.toThrow(error)
})

it("reads nothing of a folder with a file above the limit", async () => {
  // Both files share this mock. SKILL.md comes first and is small enough, so checking and reading
  // file by file would already have called it.
  const bytes = vi.fn(async () => new Uint8Array())
  const files = [
    { name: "SKILL.md", size: 100, bytes },
    { name: "big.md", size: MAX_SKILL_ASSET_BYTES + 1, bytes }
  ]
  await expect(parseSkillDirectoryFiles(files)).rejects.toThrow(new SkillFileTooLarge("big.md"))
  expect(bytes).not.toHaveBeenCalled()
})

// The second skill has signs that YAML must quote, and a body that starts with empty lines and
// looks like front matter itself. Writing adds one empty line and reading removes just one, so the
// body's own lines survive.
it.each([
  { name: "Minutes", description: "Plain", content: "# A\n" },
  { name: 'Say: "yes" # no', description: "- two\nlines", content: "\n\n---\nname: other\n---\n" },
  { name: "2026", description: "", content: "" }
])("writes $name so that it can be read again", ({ name, description, content }) => {
  const text = stringifySkill({ name, description, content })
  expect(parseSkillFileContent(text)).toEqual({ title: name, description, body: content })
})

it("keeps what else the front matter says, as it is written", () => {
  const others =
    "license: Apache-2.0 # see LICENSE\nallowed-tools: Read, Grep\nmetadata:\n  version: 1.0\n"
  // The quoted "name" and the folded description, with the empty line inside it, have to go as a
  // whole. The rest is cut from the source and not written anew, or the comment would vanish and
  // 1.0 would become 1.
  const text = `---\nlicense: Apache-2.0 # see LICENSE\n"name": Minutes\ndescription: >\n  Writes what\n\n  was decided\nallowed-tools: Read, Grep\nmetadata:\n  version: 1.0\n---\n\n# A\n`
  const { otherFields, ...skill } = parseSkillFileContent(text)
  expect(otherFields).toBe(others)
  expect(skill.title).toBe("Minutes")
  const written = stringifySkillFromValues({ ...skill, otherFields })
  expect(parseSkillFileContent(written)).toEqual({ ...skill, otherFields })
  // In braces no line begins with a name or description to cut, so the remaining fields are
  // written from their parsed values.
  const inBraces = parseSkillFileContent('---\n{"name": "Minutes", "license": "MIT"}\n---\n')
  expect(inBraces.otherFields).toBe("license: MIT\n")
})

it("reads UTF-16, and refuses a SKILL.md in which letters would get lost", async () => {
  // The byte order mark is stored in the machine's byte order, like the text, so decodeText picks
  // the matching UTF-16 encoding either way.
  const text = new Uint8Array(
    Uint16Array.from(`\uFEFF${skillText}`, (char) => char.charCodeAt(0)).buffer
  )
  expect(await parseSkillFile(new File([text], "SKILL.md"))).toMatchObject({ title: "Minutes" })
  const old = new File([latin1(skillText.replace("was", "w\u00e4s"))], "SKILL.md")
  await expect(parseSkillFile(old)).rejects.toThrow(SkillFileNotUtf8)
})

it("refuses a SKILL.md without a name", () => {
  expect(() => parseSkillFileContent("# Minutes\n")).toThrow("no name")
})

// Only the SKILL.md at the top is the entry file; in "docs" it is an asset like others. Names are
// compared in lower case, so "License" passes as a whole name and "Check.PY" by its extension.
it.each([
  ["SKILL.md", false],
  ["docs/SKILL.md", true],
  ["docs/Check.PY", true],
  ["License", true],
  ["notes", false],
  ["logo.png", false]
])("takes %s for a text of a skill: %s", (path, isEditable) => {
  expect(isEditableSkillAssetName(path)).toBe(isEditable)
})

// After trimming, the three have 0, 5 and 11 characters, against a minimum of 10.
it.each([
  ["   \n", { type: "required" }],
  ["  short  ", { type: "min_length", minLength: 10 }],
  ["long enough", null]
])("finds in the instructions %j: %j", (content, error) => {
  expect(validateSkillBodyContent(content)).toEqual(error)
})

it("names the files that are too large in bytes, in their order", () => {
  // Returns its arguments, so the test sees key and values without depending on a language.
  const t = ((key: string, values: object) => [key, values]) as unknown as TranslateSkillEditor
  // "é" takes two bytes in UTF-8, so 131,073 of them make 262,146 bytes, two above the limit of
  // 262,144. With one letter less, "c.md" is exactly at the limit and passes. Counted in
  // characters, none would be too large.
  const tooLarge = "é".repeat(MAX_SKILL_ASSET_BYTES / 2 + 1)
  const assets = { "b.md": tooLarge, "c.md": tooLarge.slice(1), "a.md": tooLarge }
  expect(getSkillAssetsSizeErrorMessage(t, assets)).toEqual([
    "fields.assets.errors.max_file_size_files",
    { maxKiB: 256, paths: "a.md, b.md" }
  ])
  expect(getSkillAssetsSizeErrorMessage(t, { "c.md": assets["c.md"] })).toBeNull()
})

/**
 * "docs" and "ref" exist only through their files, while "drafts" is an empty folder and has to be
 * named.
 */
const pathContext = getSkillFileTreePathContext([
  { type: "file", absolutePath: "docs/a.md" },
  { type: "file", absolutePath: "ref/notes.md" },
  { type: "page", absolutePath: "drafts" }
])
const rename = (entryType: "file" | "directory", oldPath: string, newPath: string) =>
  validateSkillFileTreeRenamePath({ entryType, oldPath, newPath, pathContext })

it.each([
  [
    "a file at a path that only the tree refuses",
    validateSkillFileTreeFilePath(String.raw`a\b`, pathContext),
    "invalid-path"
  ],
  [
    "a file below SKILL.md",
    validateSkillFileTreeFilePath("SKILL.md/x", pathContext),
    "path-conflict"
  ],
  [
    "a folder below SKILL.md",
    validateSkillFileTreeDirectoryPath("SKILL.md/x", pathContext),
    "path-conflict"
  ],
  [
    "a file where a folder is",
    validateSkillFileTreeFilePath("drafts", pathContext),
    "path-conflict"
  ],
  [
    "a folder that only its files make",
    validateSkillFileTreeDirectoryPath("ref", pathContext),
    "path-already-exists"
  ],
  ["a folder into itself", rename("directory", "docs", "docs/sub"), "path-conflict"],
  ["a folder over another's files", rename("directory", "docs", "ref"), "path-already-exists"],
  ["a file to its own path", rename("file", "docs/a.md", "docs/a.md"), undefined]
])("judges %s", (_what, check, reason) => {
  // A valid check counts as undefined, so the allowed rename fits into the same table as the
  // refusals.
  expect(check.isValid ? undefined : check.reason).toBe(reason)
})

// Both names are taken, "ref" only because a file lies in it. The number goes before a file's
// extension.
it.each([
  ["file", "docs", "a.md", "docs/a-2.md"],
  ["directory", "", "ref", "ref-2"]
] as const)(
  "suggests for a new %s in %j called %j: %j",
  (entryType, parentPath, baseName, path) => {
    const entry = { baseName, entryType, parentPath, pathContext }
    expect(getSuggestedSkillFileTreePath(entry)).toBe(path)
  }
)

/**
 * "docs.md" begins like the folder "docs" but does not lie in it, which shows up a comparison of
 * prefixes that forgets the slash.
 */
const assets = { "docs/a.md": "A", "docs/deep/b.md": "B", "docs.md": "D", "ref/a.md": "R" }

it("moves a folder with its files, but nothing over other files", () => {
  const rename = (
    oldPath: string,
    newPath: string,
    entryType: "file" | "directory" = "directory"
  ) => renameSkillEditorAssetPath(assets, { oldPath, newPath, entryType })
  expect(rename("docs", "ref/old")).toEqual({
    "ref/old/a.md": "A",
    "ref/old/deep/b.md": "B",
    "docs.md": "D",
    "ref/a.md": "R"
  })
  // "docs/a.md" would land on "ref/a.md", so the whole move is refused, and toBe demands the very
  // same object.
  expect(rename("docs", "ref")).toBe(assets)
  expect(rename("docs/a.md", "ref/a.md", "file")).toBe(assets)
  expect(rename("SKILL.md", "x.md", "file")).toBe(assets)
})

it("deletes a folder with its files, and never SKILL.md", () => {
  const remove = (path: string, entryType: "file" | "directory") =>
    deleteSkillEditorAssetPath(assets, { path, entryType })
  expect(remove("docs", "directory")).toEqual({ "docs.md": "D", "ref/a.md": "R" })
  // Of four files only "docs.md" goes; those in the folder "docs" stay.
  expect(Object.keys(remove("docs.md", "file"))).toHaveLength(3)
  expect(remove("SKILL.md", "file")).toBe(assets)
})
