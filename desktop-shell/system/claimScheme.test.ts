/*
 * Gives claimScheme a command with a space, a dollar sign and a percent sign, and compares the
 * escaped text in a temporary data folder.
 */
import { mkdtempSync, readFileSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, vi } from "vitest"
import { claimScheme } from "./claimScheme.ts"

it.skipIf(process.platform !== "linux")("writes a desktop entry for any command", async () => {
  const dataHome = mkdtempSync(join(tmpdir(), "claim-scheme-"))
  vi.stubEnv("XDG_DATA_HOME", dataHome)
  const command = ["/usr/bin/node", "/home/a b/$1/100%/main.js"]
  expect(await claimScheme("example", { id: "app", name: "An App", command })).toBe(true)
  vi.unstubAllEnvs()

  const entry = readFileSync(join(dataHome, "applications/app-example.desktop"), "utf8")
  rmSync(dataHome, { recursive: true })
  // Quoting turns $ into \$, then escaping doubles that backslash; % is doubled too, as a single
  // one would begin a field code.
  expect(entry).toContain(String.raw`Exec=/usr/bin/node "/home/a b/\\$1/100%%/main.js" %u`)
  expect(entry).toContain("MimeType=x-scheme-handler/example;")
})
