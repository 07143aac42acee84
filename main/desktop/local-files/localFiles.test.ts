/*
 * Checks which signed addresses answerLocalFile answers, against real files and links in a
 * temporary folder. The folder is filled once and the tests only read from it. Refusals of
 * different causes look alike, as a 404.
 */
import { mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it } from "vitest"
import { answerLocalFile } from "./serveLocalFiles.ts"
import { signLocalPath } from "./signedLocalFiles.ts"

const folder = mkdtempSync(join(tmpdir(), "local-files-"))
const at = (name: string) => join(folder, name)

beforeAll(() => {
  writeFileSync(at("a b.png"), "picture")
  writeFileSync(at("secret.txt"), "secret")
  mkdirSync(at("folder.png"))
  symlinkSync("a b.png", at("link 0.png"))
  // Each link leads to the one before it, so link 39 takes 40 steps to the picture, the most that
  // findRealPath follows, and link 40 takes 41. A link in the folder's own path would count too.
  for (let index = 1; index <= 41; index += 1) {
    symlinkSync(`link ${index - 1}.png`, at(`link ${index}.png`))
  }
  symlinkSync("loop.png", at("loop.png"))
  // The name passes as a picture, but the real path ends in .txt and fails the second check.
  symlinkSync("secret.txt", at("disguised.png"))
  symlinkSync("//server/share/a.png", at("far.png"))
  symlinkSync(folder, at("inside"))
})
afterAll(() => rmSync(folder, { recursive: true }))

const read = async (query: string): Promise<string | number> => {
  const response = await answerLocalFile(new Request(`https://local-files.test/?${query}`))
  return response.ok ? response.text() : response.status
}

it.each([
  { name: "a b.png", answer: "picture" },
  { name: "inside/a b.png", answer: "picture" },
  { name: "link 39.png", answer: "picture" },
  { name: "link 40.png", answer: 404 },
  { name: "loop.png", answer: 404 },
  { name: "secret.txt", answer: 404 },
  { name: "disguised.png", answer: 404 },
  { name: "far.png", answer: 404 },
  { name: "folder.png", answer: 404 },
  { name: "missing.png", answer: 404 }
])("answers a signed address of $name with $answer", async ({ name, answer }) => {
  expect(await read(signLocalPath(at(name)))).toBe(answer)
})

it("gives other files only by an address that was signed for an attachment", async () => {
  expect(await read(signLocalPath(at("secret.txt"), "attachment"))).toBe("secret")
  const asPicture = signLocalPath(at("secret.txt"))
  // The kind is part of what is signed, so adding it afterwards makes the signature wrong.
  expect(await read(`${asPicture}&kind=attachment`)).toBe(404)
})

it("gives nothing without the signature of this very path", async () => {
  const { sig } = Object.fromEntries(new URLSearchParams(signLocalPath(at("other.png"))))
  // In turn the signature of another path, one of a single byte, an empty one and none. The
  // lengths have to be compared first, as timingSafeEqual throws when they differ.
  for (const query of [{ sig: sig! }, { sig: "AA" }, { sig: "" }, {}]) {
    const asked = new URLSearchParams({ path: at("a b.png"), ...query })
    expect(await read(asked.toString())).toBe(404)
  }
})
