/*
 * Checks that addresses made for files below a root lead back to them, and that malformed
 * addresses and links lead to nothing outside it. buildLocalFileUrl and localFileTarget work on
 * the text of paths alone, while rootFilePath asks the disk, so some tests look at both stages.
 */
import { mkdirSync, mkdtempSync, realpathSync, rmSync, symlinkSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it } from "vitest"
import { buildLocalFileUrl } from "./buildLocalFileUrl.ts"
import { localFileTarget, rootFilePath } from "./rootFiles.ts"
import { answerLocalFile } from "./serveLocalFiles.ts"

/**
 * rootFilePath gives real paths, so the folder must be free of links for the comparisons to hold.
 */
const folder = realpathSync(mkdtempSync(join(tmpdir(), "root-files-")))
const root = { name: "My plots", path: join(folder, "plots") }

beforeAll(() => {
  mkdirSync(join(root.path, "a b"), { recursive: true })
  writeFileSync(join(root.path, "a b", "50%.png"), "picture")
  writeFileSync(join(folder, "secret.png"), "secret")
  symlinkSync("../secret.png", join(root.path, "out.png"))
  symlinkSync("a b", join(root.path, "inside"))
})
afterAll(() => rmSync(folder, { recursive: true }))

it("finds the file behind the address that was made for it", async () => {
  const path = join(root.path, "a b", "50%.png")
  const url = new URL(buildLocalFileUrl(root, path))
  expect(localFileTarget(url, [root])).toEqual({ filePath: path, root })
  expect(await rootFilePath(url, [root])).toBe(path)
  const asked = new Request(`https://local-files.test${url.pathname}`)
  expect(await (await answerLocalFile(asked, [root])).text()).toBe("picture")
  // Without roots the address names nothing, as it carries no signed path either.
  expect((await answerLocalFile(asked)).status).toBe(404)
  const byLink = new URL(buildLocalFileUrl(root, join(root.path, "inside", "50%.png")))
  expect(await rootFilePath(byLink, [root])).toBe(path)
})

// The last path begins with the same letters as the root but lies in a folder beside it, so a mere
// comparison of prefixes would accept it.
it.each([folder, root.path, join(root.path, "../secret.png"), `${root.path}-2/a.png`])(
  "makes no address for %s",
  (path) => {
    expect(() => buildLocalFileUrl(root, path)).toThrow(
      "Local file is outside the allowed root My plots"
    )
  }
)

// Segments are split before they are decoded: %2e%2e%2fsecret.png becomes the single name
// ../secret.png, refused for its slash. 50%.png can't be decoded and becomes an empty segment,
// refused like the one between two slashes.
it.each([
  "/My%20plots",
  "/My%20plots/",
  "/My%20plots/a%20b//50%25.png",
  "/my%20plots/a%20b/50%25.png",
  "/Other/a%20b/50%25.png",
  "/My%20plots/%2e%2e%2fsecret.png",
  "/My%20plots/a%20b%2f50%25.png",
  "/My%20plots/50%.png",
  "/My%20plots/a%00.png"
])("leads nowhere from %s", (pathname) => {
  expect(localFileTarget({ pathname }, [root])).toBeNull()
})

it("follows no link that leads out of the root", async () => {
  const url = new URL(buildLocalFileUrl(root, join(root.path, "out.png")))
  // By its text the link lies below the root; only the real path shows where it leads.
  expect(localFileTarget(url, [root])).not.toBeNull()
  expect(await rootFilePath(url, [root])).toBeNull()
  const gone = new URL(buildLocalFileUrl(root, join(root.path, "gone.png")))
  expect(await rootFilePath(gone, [root])).toBeNull()
})
