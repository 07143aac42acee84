import { Effect, Fiber } from "effect"
import { createHash } from "node:crypto"
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import { replaceText } from "./replaceText.ts"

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
  expect(second).toMatchObject({ _tag: "Conflict" })
  expect(readFileSync(file, "utf8")).toBe(first)
})
