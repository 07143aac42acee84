/*
 * Tests KeyStoreSecrets at both ends: with a real key ring on a private session bus, and with a
 * store that fails at each call.
 */
import { spawnSync } from "node:child_process"
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it } from "vitest"
import { NoKeychain } from "../../interface/System.ts"
import { KeyStoreSecrets } from "./KeyStoreSecrets.ts"

const hasKeyRing = ["dbus-run-session", "gnome-keyring-daemon"].every(
  (program) => spawnSync(program, ["--version"]).status === 0
)

it.skipIf(!hasKeyRing)("seals with a key from the desktop's key ring", () => {
  // A fresh home keeps the test away from the user's own key ring.
  const home = mkdtempSync(join(tmpdir(), "key-ring-"))
  const text = "a secret, ".repeat(10_000)
  const unlock = "printf password | gnome-keyring-daemon --unlock --components=secrets"
  const script = join(import.meta.dirname, "fixtures/seal.ts")
  // The "sh" after the script becomes $0, so "$@" begins with the Node program. The script's
  // output is discarded up to there, which leaves stdout to the fixture alone.
  const { stdout } = spawnSync(
    "dbus-run-session",
    ["--", "sh", "-c", `${unlock} > /dev/null; exec "$@"`, "sh", process.execPath, script, text],
    { env: { PATH: process.env["PATH"], HOME: home }, encoding: "utf8" }
  )
  rmSync(home, { recursive: true, force: true })
  expect(stdout).toBe(`${text}\n`)
})

it("neither seals nor opens without a key store", async () => {
  const secrets = new KeyStoreSecrets({ read: fail, write: fail })
  expect(await secrets.isAvailable()).toBe(false)
  await expect(secrets.seal("a secret")).rejects.toBeInstanceOf(NoKeychain)
  // The key is loaded before the bytes are looked at, so the error is NoKeychain and not one about
  // their content.
  await expect(secrets.open(new Uint8Array(40))).rejects.toBeInstanceOf(NoKeychain)
})

async function fail(): Promise<never> {
  throw new Error("no store")
}
