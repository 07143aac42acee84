/*
 * Saves over real files in temporary folders and checks two promises of replaceText: whoever has
 * the old file open keeps reading the old text, and savings of one file follow each other even
 * when the first is interrupted. Each saving brings the SHA-256 of the content it edited, which
 * decides between writing and a conflict.
 */
import { Effect, Fiber } from "effect"
import { createHash } from "node:crypto"
import {
  closeSync,
  mkdtempSync,
  openSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import { replaceText } from "./replaceText.ts"

it("leaves the old bytes alone until the new ones are whole", async () => {
  const folder = mkdtempSync(join(tmpdir(), "replace-"))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const path = join(folder, "a")
  writeFileSync(path, "the old text", { mode: 0o754 })
  // Stays with the file that is there now. A write in place would show "new" through it.
  const old = openSync(path, "r")
  onTestFinished(() => closeSync(old))
  const baseDigest = createHash("sha256").update("the old text").digest("hex")
  await Effect.runPromise(replaceText(path, { text: "new", baseDigest }))
  expect(readFileSync(old, "utf8")).toBe("the old text")
  expect(readFileSync(path, "utf8")).toBe("new")
  expect(statSync(path).mode & 0o777).toBe(0o754)
  expect(readdirSync(folder)).toEqual(["a"])
})

it("ends a saving whose page has gone, before the next one looks at the file", async () => {
  const folder = mkdtempSync(join(tmpdir(), "replace-"))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const file = join(folder, "a")
  writeFileSync(file, "one")
  const baseDigest = createHash("sha256").update("one").digest("hex")
  const first = "first ".repeat(1_000_000)
  const saving = Effect.runFork(replaceText(file, { text: first, baseDigest }))
  saving.interruptUnsafe()
  const second = await Effect.runPromise(replaceText(file, { text: "second", baseDigest }))
  await Effect.runPromise(Fiber.await(saving))
  // Both savings bring the digest of "one". By its turn the second finds the first text, whose
  // digest is another.
  expect(second).toMatchObject({ _tag: "Conflict" })
  expect(readFileSync(file, "utf8")).toBe(first)
})
