/*
 * Checks the search for shells against two temporary folders, "first" and "second", which stand in
 * this order in the search path. Their files are made once and only read by the tests, so the
 * tests don't depend on each other's order. The listing test also looks at the shells of the
 * machine it runs on, and the Git test compares strings only.
 */
import { chmod, mkdir, mkdtemp, rm, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { delimiter, join } from "node:path"
import { afterAll, beforeAll, expect, it } from "vitest"
import { gitBashCandidates } from "./findGitBash.ts"
import { findTerminalShells } from "./findTerminalShells.ts"
import { isMacOsLegacyPosixShell } from "./macOsLegacyShell.ts"
import { resolveShellCandidates } from "./resolveShellCandidates.ts"
import { resolveTerminalShell, windowsExecutableNames } from "./resolveTerminalShell.ts"

/**
 * Set in beforeAll, so path() gives real places only inside hooks and tests, not while the tables
 * of cases are built. This is why the cases hold relative paths.
 */
let root = ""
const path = (...parts: readonly string[]) => join(root, ...parts)
const addShell = async (...parts: readonly string[]) => {
  await writeFile(path(...parts), "#!/bin/sh\n")
  await chmod(path(...parts), 0o755)
}

beforeAll(async () => {
  root = await mkdtemp(join(tmpdir(), "shells-"))
  await Promise.all(
    ["first/folder", "second"].map((name) => mkdir(path(name), { recursive: true }))
  )
  // Has no execute permission, so the search must pass it over and take "second/text".
  await writeFile(path("first", "text"), "")
  // "both" stands in both folders to show that the first one wins. The two "late" files show that
  // the order of folders counts for more than that of extensions.
  await Promise.all([
    addShell("first", "both"),
    addShell("second", "both"),
    addShell("second", "text"),
    addShell("first", "late.EXE"),
    addShell("second", "late.COM")
  ])
})
afterAll(() => rm(root, { recursive: true }))

/**
 * The second extension lacks its dot on purpose: "late" must still become "late.EXE".
 */
const PATHEXT = ".COM;EXE"

it.each([
  { shell: " both ", found: "first/both" },
  { shell: "text", found: "second/text" },
  { shell: "folder", problem: "not-executable" },
  { shell: "none", problem: "not-found" },
  { shell: "", problem: "not-found" },
  { shell: "bin/zsh", problem: "not-absolute" },
  { shell: "late", platform: "win32", found: "first/late.EXE" },
  { shell: "late.COM", platform: "win32", found: "second/late.COM" },
  { shell: "both", platform: "win32", problem: "not-found" }
] as const)("looks for $shell", async ({ shell, ...expected }) => {
  // The cases for Windows run on any system, since only the rules for names and access follow this
  // value.
  const platform = "platform" in expected ? expected.platform : "linux"
  // "relative" is dropped from the search, as it is no absolute folder.
  const env = { PATH: ["relative", path("first"), path("second")].join(delimiter), PATHEXT }
  expect(await resolveTerminalShell(shell, { env, platform })).toEqual(
    "found" in expected
      ? { type: "found", path: path(expected.found) }
      : { type: "problem", problem: expected.problem }
  )
})

it("tries the usual extensions of Windows only when none are set", () => {
  expect(windowsExecutableNames("a", undefined)).toEqual(["a.COM", "a.EXE", "a.BAT", "a.CMD"])
  expect(windowsExecutableNames("a", "")).toEqual([])
})

it("lists each shell once, the default one first", async () => {
  // What else is installed differs between machines, so only the first place, the lack of
  // duplicates and the upper bound are checked.
  const shells = await findTerminalShells(path("second", "both"))
  expect(shells[0]).toBe(path("second", "both"))
  expect(new Set(shells).size).toBe(shells.length)
  expect(shells.length).toBeLessThanOrEqual(12)
})

it("takes a shell from where it is by now", async () => {
  const known = [path("first", "text"), path("second", "both")]
  // Nothing known is called "none", so the search moves on to "both". That is gone from its old
  // place, but has a namesake among the known paths.
  expect(await resolveShellCandidates(["/gone/none", "/gone/both"], known)).toBe(known[1])
  expect(await resolveShellCandidates(["/gone/none"], known)).toBeUndefined()
})

it("looks for the bash of Git, and never for that of another system", () => {
  // LOCALAPPDATA is unset and adds nothing. The folder System32 is in the search path, yet its
  // bash.exe must not appear in the result.
  const environment = {
    ProgramFiles: "C:\\Program Files",
    PATH: "C:\\Windows\\System32;D:\\msys"
  }
  expect(gitBashCandidates(environment, "E:\\Git\\cmd\\git.exe")).toEqual([
    "E:\\Git\\bin\\bash.exe",
    "E:\\Git\\usr\\bin\\bash.exe",
    "C:\\Program Files\\Git\\bin\\bash.exe",
    "C:\\Program Files\\Git\\usr\\bin\\bash.exe",
    "D:\\msys\\bash.exe"
  ])
})

it.each([
  { shell: "/bin/bash", platform: "darwin", isLegacy: true },
  { shell: "/bin/bash", platform: "linux", isLegacy: false },
  { shell: "/bin/zsh", platform: "darwin", isLegacy: false },
  { shell: "/opt/homebrew/bin/bash", platform: "darwin", isLegacy: false }
] as const)("$shell is a legacy shell on $platform: $isLegacy", async (given) => {
  // The Homebrew path gives false whether or not such a file exists: found, it is not in the list
  // of legacy paths; missing, it is a problem.
  expect(await isMacOsLegacyPosixShell(given.shell, given.platform)).toBe(given.isLegacy)
})
