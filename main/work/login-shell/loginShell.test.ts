/*
 * Runs real bash logins in a temporary home folder, where the `.bash_profile` that a test writes
 * decides what the shell does. The first tests call `probeLoginShell` directly; the later ones go
 * through `LoginShellEnvironment`, whose kept answer lies sealed in the same folder. A second
 * `start()` in one test therefore finds what the first one kept.
 */
import { existsSync } from "node:fs"
import { appendFile, mkdtemp, readFile, rm, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest"
import type { LoginShellEnvironmentCache } from "./kept/loginShellEnvironmentCache.ts"
import { LoginShellEnvironment } from "./LoginShell.ts"
import { probeLoginShell } from "./probeLoginShell.ts"

const shell = "/bin/bash"

describe.skipIf(!existsSync(shell))("a login shell", () => {
  let home = ""
  // A function, since `home` is empty until `beforeEach` has made the folder.
  const appEnvironment = () => ({ HOME: home, PATH: "/usr/bin:/bin", OSKA_RUN: "1" })
  const writeProfile = (text: string) => writeFile(join(home, ".bash_profile"), text)

  beforeEach(async () => {
    home = await mkdtemp(join(tmpdir(), "login-shell-"))
  })
  afterEach(() => rm(home, { recursive: true }))

  // The question finds no input and ends at once. The `sleep` holds the output open, so the probe
  // stops waiting 250 ms after the shell's exit. `less` takes the interactive shell's place before
  // the marker is printed, and the second try, without `-i`, succeeds.
  it.each([
    { of: "prints and asks", profile: "echo Hello; read -p 'Proxy? ' answer" },
    { of: "leaves a program behind", profile: "sleep 600 &" },
    { of: "needs a terminal", profile: "case $- in *i*) exec less /dev/tty;; esac" }
  ])("tells its variables when a profile $of", async ({ profile }) => {
    await writeProfile(`${profile}\nexport WORDS=$'two\\nlines'\n`)
    const variables = await probeLoginShell({ shell, env: appEnvironment() })
    expect(variables).toMatchObject({ WORDS: "two\nlines", OSKA_RUN: "1" })
  })

  it("is not waited for without end", async () => {
    await writeProfile("yes")
    await expect(probeLoginShell({ shell, env: appEnvironment() })).rejects.toThrow("too much")
    await writeProfile("sleep 600")
    // The limit counts for one try, so the two tries take about 400 ms. A killed shell just leaves
    // output without a marker.
    const probe = probeLoginShell({ shell, env: appEnvironment(), timeLimitMs: 200 })
    await expect(probe).rejects.toThrow("marker was not found")
  })

  /** Turns every byte round. */
  const aCache = (): LoginShellEnvironmentCache => ({
    path: join(home, "kept.sealed"),
    // XOR with 0xff undoes itself: 0x57, a `W`, becomes 0xa8, and `open` makes it 0x57 again.
    seal: async (text) => Buffer.from(text).map((byte) => byte ^ 0xff),
    open: async (sealed) => Buffer.from(sealed.map((byte) => byte ^ 0xff)).toString()
  })
  const start = (cache = aCache()) =>
    new LoginShellEnvironment({ cache, shell, appEnvironment: appEnvironment(), platform: "linux" })

  it("is asked again behind what is kept of it", async () => {
    await writeFile(join(home, "more"), "export WORD=first")
    await writeProfile(". ~/more")
    expect(await start().read()).toMatchObject({ WORD: "first" })
    const { path } = aCache()
    // `read` may answer before the copy is written.
    await vi.waitFor(() => expect(existsSync(path)).toBe(true), 10_000)
    expect(await readFile(path, "utf8")).not.toContain("WORD")

    // Not one of the files whose change is noticed.
    const waits = "until [ -e ~/go ]; do sleep 0.05; done"
    // A new shell hangs here until `~/go` exists, so the `first` that `later` gives must be the
    // kept one.
    await writeFile(join(home, "more"), `${waits}; export WORD=second`)
    const later = start()
    expect(await later.read()).toMatchObject({ WORD: "first" })
    await writeFile(join(home, "go"), "")
    await vi.waitFor(
      async () => expect(await later.read()).toMatchObject({ WORD: "second" }),
      10_000
    )

    // Runs after the line that reads `more`, so `third` wins over `second`.
    await appendFile(join(home, ".bash_profile"), "\nexport WORD=third")
    expect(await start().read()).toMatchObject({ WORD: "third" })
  })

  it.each([
    { with: "no keychain", open: () => Promise.reject(new Error("No keychain can seal it")) },
    { with: "a key ring that waits for its user", open: () => new Promise<never>(() => {}) }
  ])("serves with $with", async ({ open }) => {
    await writeProfile("export WORD=here")
    await writeFile(join(home, "kept.sealed"), "sealed")
    const cache = { ...aCache(), open, seal: open }
    expect(await start(cache).read()).toMatchObject({ WORD: "here" })
    // With no shell to start and nothing kept that opens, the app's own environment is the answer.
    const broken = new LoginShellEnvironment({
      cache,
      shell: "/no/shell",
      appEnvironment: appEnvironment(),
      platform: "linux"
    })
    expect(await broken.read()).toEqual(appEnvironment())
  })
})
