/*
 * Checks the parts of saving a download that need no running app: placing a file under a free
 * name, cleaning the wished name, reading the user's choice of folder, and telling the app's own
 * addresses from others.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import { readUserFolder } from "./findDownloadFolder.ts"
import { keepFile, namesFor } from "./keepFile.ts"
import { isOfApp } from "./rpc.ts"

let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "downloads-"))
})
afterEach(() => rmSync(folder, { recursive: true }))

it("replaces no file that is there", async () => {
  const downloads = join(folder, "new", "Downloads")
  const keep = (content: string) => {
    writeFileSync(join(folder, "whole"), content)
    // Neither "new" nor "Downloads" is there at first, so the first call has to make both. Each
    // later call finds the earlier names taken and counts on.
    return keepFile(join(folder, "whole"), downloads, "plan.pdf")
  }
  expect([await keep("a"), await keep("b"), await keep("c")]).toEqual([
    "plan.pdf",
    "plan (1).pdf",
    "plan (2).pdf"
  ])
  expect(readFileSync(join(downloads, "plan (1).pdf"), "utf8")).toBe("b")
  // The source is gone after every move, or "whole" would be listed too.
  expect(readdirSync(folder)).toEqual(["new"])
})

it.each([
  { wished: "../../.ssh/config", name: "config" },
  { wished: String.raw`..\start.bat`, name: "start.bat" },
  { wished: ".bashrc", name: "bashrc" },
  { wished: "..", name: "download" },
  { wished: "a\u0000\nb.txt", name: "ab.txt" },
  { wished: "Prix d’été.csv", name: "Prix d’été.csv" }
])("calls $wished $name", ({ wished, name }) => {
  // The first name is the cleaned wish without a number. Of ".." nothing remains once the leading
  // dots are cut, so the fallback "download" steps in.
  expect(namesFor(wished).next().value).toBe(name)
})

it.each([
  { line: `XDG_DOWNLOAD_DIR="$HOME/T\\"éléchargements"`, found: `/home/nora/T"éléchargements` },
  { line: `XDG_DOWNLOAD_DIR="/data/new"`, found: "/data/new" },
  { line: `#XDG_DOWNLOAD_DIR="/data/new"`, found: null },
  { line: `XDG_DOWNLOAD_DIR="new"`, found: null }
])("finds the user's own folder: $line", ({ line, found }) => {
  // The line stands between others, so the pattern has to match line by line.
  expect(readUserFolder(`XDG_DESKTOP_DIR="$HOME/Desk"\n${line}\n`, "/home/nora")).toBe(found)
})

it.each([
  { url: "blob:https://app.oska.localhost/1f0c", isSaved: true },
  { url: "https://app.oska.localhost/api/artifacts/plan.pdf", isSaved: true },
  { url: "blob:https://embedded.example/1f0c", isSaved: false },
  { url: "data:text/plain,a", isSaved: false }
])("lets the app's own pages save files: $url", ({ url, isSaved }) => {
  // A blob address has the origin of the page that made it; a data address has none that could
  // match.
  expect(isOfApp(url)).toBe(isSaved)
})
