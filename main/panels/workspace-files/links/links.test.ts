/*
 * Checks the links of the workspace in two parts: which commands are offered, which needs no
 * files, and what an address resolves to, which runs against real folders and symbolic links. The
 * folders are made once and shared, so the tests must leave them unchanged.
 */
import { mkdirSync, rmSync, symlinkSync } from "node:fs"
import { join } from "node:path"
import { pathToFileURL } from "node:url"
import { afterAll, beforeAll, expect, it } from "vitest"
import type { EditorId } from "#shared/desktop/links/index.ts"
import type { FileLinkTarget } from "#shared/desktop/modules/index.ts"
import { aFolder } from "../fixtures/startFiles.ts"
import { resolveWorkspaceFileUrl } from "../paths/resolveWorkspaceFileUrl.ts"
import { fileLinkCommands, outsideFileLinkCommands } from "./fileLinkCommands.ts"
import { findLinkedItem } from "./findLinkedItem.ts"

const editors: readonly EditorId[] = ["vscode", "zed"]

/** The primary one in capitals. */
const named = (commands: ReturnType<typeof fileLinkCommands>) =>
  commands.map(({ commandId, input, primary }) => {
    // Editor commands share one commandId, so the editor's name tells them apart; the others have
    // no editor and keep their id.
    const { editor = commandId } = input as { readonly editor?: string }
    return primary ? editor.toUpperCase() : editor
  })

// "cursor" is not among the installed editors and still comes first, since the chosen target is
// offered without looking at that list. "zed" is on it and must not appear twice.
it.each<{ target: FileLinkTarget; inside: readonly string[]; outside: readonly string[] }>([
  {
    target: "files_panel",
    inside: ["OPEN", "vscode", "zed"],
    outside: ["OPEN_WITH_DEFAULT_APP", "vscode", "zed", "reveal"]
  },
  {
    target: "system_default",
    inside: ["OPEN_WITH_DEFAULT_APP", "open", "vscode", "zed"],
    outside: ["OPEN_WITH_DEFAULT_APP", "vscode", "zed", "reveal"]
  },
  {
    target: "zed",
    inside: ["ZED", "open", "vscode"],
    outside: ["ZED", "vscode", "reveal"]
  },
  {
    target: "cursor",
    inside: ["CURSOR", "open", "vscode", "zed"],
    outside: ["CURSOR", "vscode", "zed", "reveal"]
  }
])("offers for links that open in $target: $inside, and $outside", ({ target, ...expected }) => {
  const url = new URL("file:///a.ts")
  expect(named(fileLinkCommands(url, target, editors))).toEqual(expected.inside)
  expect(named(outsideFileLinkCommands(url, target, editors))).toEqual(expected.outside)
})

/**
 * Still empty when the tables below are built, so those hold only the ends of links and each test
 * adds the folder itself.
 */
let folder = ""
let elsewhere = ""
beforeAll(() => {
  folder = aFolder({ "src/a b.ts": "", "issue#12.md": "", "odd:3": "", "README.md": "" })
  elsewhere = aFolder({ "secret.txt": "" })
  // A relative target counts from the link's own folder, so this one stays in the workspace while
  // the next two lead out.
  symlinkSync("src", join(folder, "inside"))
  symlinkSync(elsewhere, join(folder, "outside"))
  symlinkSync(join(elsewhere, "secret.txt"), join(folder, "secret"))
  mkdirSync(join(folder, "empty"))
})
afterAll(() => {
  for (const path of [folder, elsewhere]) rmSync(path, { recursive: true })
})

// The name of 300 letters is too long for common file systems, and ENAMETOOLONG counts as not
// found. A path that goes on below a file fails with "not_directory" instead, so it is blocked.
it.each([
  { link: "/src/a%20b.ts", type: "open", path: "src/a b.ts" },
  { link: "/inside/a%20b.ts", type: "open", path: "src/a b.ts" },
  { link: "/src/missing.ts", type: "missing", path: "src/missing.ts" },
  { link: `/${"a".repeat(300)}`, type: "missing", path: "a".repeat(300) },
  { link: "/src/a%20b.ts/c", type: "blocked" },
  { link: "/outside/secret.txt", type: "blocked" },
  { link: "/secret", type: "blocked" },
  { link: "/../x", type: "blocked" },
  { link: "/empty", type: "blocked" },
  { link: "", type: "blocked" }
])("finds what $link means in the workspace: $type", async ({ link, ...found }) => {
  expect(await resolveWorkspaceFileUrl(folder, new URL(pathToFileURL(folder).href + link))).toEqual(
    found
  )
})

// The host is refused before the disk is touched. The last two addresses decode to a null
// character and to an escaped slash, which make no usable path.
it("asks no other machine, and takes no other address", async () => {
  for (const link of [
    "file://server/share/a.ts",
    "https://example.com/a.ts",
    "file:///a%00b",
    "file:///%2F"
  ]) {
    expect(await resolveWorkspaceFileUrl(folder, new URL(link))).toEqual({ type: "blocked" })
  }
  // The workspace's folder itself is gone here: its path relative to itself is empty, so there is
  // no file to call missing.
  const gone = join(folder, "gone")
  expect(await resolveWorkspaceFileUrl(gone, pathToFileURL(gone))).toEqual({ type: "blocked" })
})

it.each([
  { link: "/README.md#L4", path: "README.md", line: 4 },
  { link: "/README.md:4", path: "README.md", line: 4 },
  { link: "/odd:3", path: "odd:3", line: undefined },
  { link: "/issue#12.md", path: "issue#12.md", line: undefined },
  { link: "/README.md#set-up", path: "README.md", line: undefined }
])("finds the place that $link means", async ({ link, path, line }) => {
  const found = await findLinkedItem(folder, new URL(pathToFileURL(folder).href + link))
  expect(found).toMatchObject({ type: "open", path })
  expect(found.lines?.line).toBe(line)
})
