/*
 * Covers both halves of a development instance's profile: which ports get user data of their own,
 * and what is taken over from the shared instance. The second half works on real folders, since
 * the result is what lies on disk afterwards.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { dirname, join } from "node:path"
import { expect, it } from "vitest"
import { materializeDevInstanceProfile, resolveDevInstanceProfile } from "./devInstanceProfile.ts"

it.each([
  { port: " 5200 ", isDevelopment: true, instance: "/data/app-port-5200" },
  { port: "5200", isDevelopment: false },
  { port: "5199", isDevelopment: true },
  { port: "0", isDevelopment: true },
  { port: "65536", isDevelopment: true },
  { port: "5200.5", isDevelopment: true },
  { port: " ", isDevelopment: true }
])("gives port '$port' its own user data or not", ({ port, isDevelopment, instance }) => {
  const profile = resolveDevInstanceProfile({
    isDevelopment,
    env: { OSKA_DEV_PAGE_PORT: port },
    sourceDir: "/data/app"
  })
  // Rows without an instance expect undefined, which is what the optional access gives for a null
  // profile.
  expect(profile?.instanceDir).toBe(instance)
})

it("begins with the other instance's data, and keeps its own lock", () => {
  const folder = mkdtempSync(join(tmpdir(), "profiles-"))
  const [sourceDir, instanceDir] = [join(folder, "app"), join(folder, "app-port-5200")]
  write(join(sourceDir, "settings.json"), "{}")
  // Names are skipped only at the top level, so a "logs" folder inside "drafts" is copied.
  write(join(sourceDir, "drafts/logs/1"), "deep")
  write(join(sourceDir, "instance/7"), "its lock")
  write(join(sourceDir, "session/Cookies"), "its cookies")
  write(join(instanceDir, "instance/1"), "own lock")
  write(join(instanceDir, "old.json"), "{}")
  // The session folder is emptied but made again, and the source's cookies stay out: it is listed
  // below with nothing in it.
  write(join(instanceDir, "session/Cookies"), "old cookies")
  materializeDevInstanceProfile({ port: 5200, sourceDir, instanceDir })
  expect(
    readdirSync(instanceDir, { recursive: true }).toSorted((a, b) => (a < b ? -1 : 1))
  ).toEqual([
    "drafts",
    "drafts/logs",
    "drafts/logs/1",
    "instance",
    "instance/1",
    "session",
    "settings.json"
  ])
  expect(readFileSync(join(instanceDir, "instance/1"), "utf8")).toBe("own lock")
  rmSync(folder, { recursive: true })
})

function write(path: string, text: string): void {
  mkdirSync(dirname(path), { recursive: true })
  writeFileSync(path, text)
}
