/*
 * Checks when a kept environment still counts, and what gives a profile another fingerprint. Each
 * test gets a fresh temporary folder, which holds the cache file or plays the home folder, and
 * which is removed afterwards.
 */
import { mkdtemp, rm, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import { keepShellEnvironment, readKeptShellEnvironment } from "./KeptShellEnvironment.ts"
import { profileFingerprint } from "./profileFingerprint.ts"

let folder = ""
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), "kept-"))
})
afterEach(() => rm(folder, { recursive: true }))

const day = 24 * 60 * 60 * 1000

// `at` is the time since the capture, so -1 reads one millisecond before it. `of` is the
// fingerprint asked for, while the kept one is "a".
it.each([
  { when: "just read", at: 0, of: "a", isUsed: true },
  { when: "six days old", at: 6 * day, of: "a", isUsed: true },
  { when: "eight days old", at: 8 * day, of: "a", isUsed: false },
  { when: "from the future", at: -1, of: "a", isUsed: false },
  { when: "of another profile", at: 0, of: "b", isUsed: false }
])("an environment $when counts: $isUsed", async ({ at, of, isUsed }) => {
  const cache = {
    path: join(folder, "kept"),
    // Sealing only turns text into bytes, so no keychain is needed and the test can write a broken
    // file itself.
    seal: async (text: string) => Buffer.from(text),
    open: async (sealed: Uint8Array) => Buffer.from(sealed).toString()
  }
  const env = { EDITOR: "vim" }
  await keepShellEnvironment(cache, { fingerprint: "a", capturedAt: 1e12, env })
  expect(await readKeptShellEnvironment(cache, of, 1e12 + at)).toEqual(isUsed ? env : null)
  // Broken JSON gives null, even in the rows whose age and fingerprint fit.
  await writeFile(cache.path, "{")
  expect(await readKeptShellEnvironment(cache, of, 1e12 + at)).toBeNull()
})

it("sees another shell, other variables and a new profile file", async () => {
  const env = { HOME: folder }
  const before = await profileFingerprint(env, "/bin/zsh")
  expect(await profileFingerprint(env, "/bin/zsh")).toBe(before)
  expect(await profileFingerprint(env, "/bin/bash")).not.toBe(before)
  expect(await profileFingerprint({ ...env, LANG: "de" }, "/bin/zsh")).not.toBe(before)
  // An empty file is enough: its state changes from missing to a size of 0 with a time.
  await writeFile(join(folder, ".zshrc"), "")
  expect(await profileFingerprint(env, "/bin/zsh")).not.toBe(before)
  await writeFile(join(folder, "file"), "")
  // Looking for a profile below a plain file fails with ENOTDIR on POSIX systems. That is not the
  // same as a missing file, so there is no fingerprint.
  expect(await profileFingerprint({ HOME: join(folder, "file") }, "/bin/zsh")).toBeNull()
})
