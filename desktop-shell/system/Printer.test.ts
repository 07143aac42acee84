/*
 * Drives a real printing browser into two failures, a page aborted while it is served and a killed
 * process, and checks each time that the page queued behind still becomes a PDF. Both tests share
 * one printer and its profile folder, so the browser is closed before the folder is removed.
 */
import { mkdtempSync, readlinkSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, expect, it, vi } from "vitest"
import { asPage } from "../fixtures/startTestShell.ts"
import { Printer } from "./Printer.ts"

// Browsers share the machine with all other tests, and time decides none of them.
vi.setConfig({ testTimeout: 120_000 })

const folder = mkdtempSync(join(tmpdir(), "printer-"))
const printer = new Printer(folder, "printer-test.localhost")
afterAll(async () => {
  await printer.close()
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
})

const beginningOf = (base64: string): string => Buffer.from(base64, "base64").toString().slice(0, 5)

it("prints one page after the other, and stops in the middle of one that nobody wants", async () => {
  const cancellation = new AbortController()
  const unwanted = printer.print(({ url }) => {
    // By now the print has passed its check for an earlier abort, so only ending the browser stops
    // it.
    cancellation.abort()
    return asPage(url)
  }, cancellation.signal)
  const next = printer.print(() => asPage("<p>Cheese"))
  await expect(unwanted).rejects.toThrow()
  expect(beginningOf(await next)).toBe("%PDF-")
})

it("fails where its browser is killed, and prints the next page", async () => {
  const broken = printer.print(() => {
    // The browser notes there which process has the folder.
    const [id] = /\d+$/.exec(readlinkSync(join(folder, "SingletonLock"))) ?? []
    process.kill(Number(id), "SIGKILL")
    // This answer never settles, so the print can end only through the browser's exit.
    return new Promise(() => {})
  })
  const next = printer.print(() => asPage("<p>Cheese"))
  await expect(broken).rejects.toThrow("browser has ended")
  expect(beginningOf(await next)).toBe("%PDF-")
})
