/*
 * Builds a small home of desktop entries and association files, then asks for the programs of four
 * schemes. Both of the user's folders are the same temporary one, and the machine's folders are
 * still searched after it.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished, vi } from "vitest"
import { applicationFor } from "./applicationFor.ts"

it.skipIf(process.platform !== "linux")("names the program that gets a link", async () => {
  const home = mkdtempSync(join(tmpdir(), "application-for-"))
  onTestFinished(() => {
    vi.unstubAllEnvs()
    rmSync(home, { recursive: true })
  })
  for (const name of ["XDG_DATA_HOME", "XDG_CONFIG_HOME"]) vi.stubEnv(name, home)
  const write = (file: string, ...lines: string[]) =>
    writeFileSync(join(home, file), lines.join("\n"))
  mkdirSync(join(home, "applications"))
  write("applications/a.desktop", "[Desktop Entry]", "Name[de]=Ein A", "Name=A")
  // The second Name stands in another group, so it must not replace "B".
  write("applications/b.desktop", "[Desktop Entry]", "Name=B", "[Desktop Action new]", "Name=New")
  write(
    "applications/mimeinfo.cache",
    "[MIME Cache]",
    "x-scheme-handler/known=a.desktop;b.desktop;",
    "x-scheme-handler/chosen=a.desktop;"
  )
  write(
    "mimeapps.list",
    "[Default Applications]",
    "x-scheme-handler/chosen=gone.desktop;b.desktop",
    "x-scheme-handler/gone=gone.desktop"
  )
  // "known" takes the first entry of the cache, A. "chosen" passes over gone.desktop, which has no
  // file, and finds B before the cache's A is tried. "gone" has nothing but the absent entry.
  const names = await Promise.all(["known", "chosen", "gone", "nobody"].map(applicationFor))
  expect(names).toEqual(["A", "B", null, null])
})
