/*
 * Checks the exchange of files between the app and a PowerShell, with the test playing the shell's
 * part. It takes the paths out of the encoded start script, writes an answer to the state file and
 * waits for the polling to notice it. No PowerShell runs here, so what the script itself does is
 * not covered.
 */
import { existsSync } from "node:fs"
import { readFile, rm, stat, writeFile } from "node:fs/promises"
import { dirname } from "node:path"
import { expect, it, vi } from "vitest"
import { parsePowerShellPrefillState, writeHandshakeFiles } from "./handshake.ts"
import { preparePowerShellPrefill } from "./preparePowerShellPrefill.ts"

// An answer counts only once its line feed is there: "ready:Alt+z" may still be half written. A
// complete line that names no known key is a failure.
it.each([
  { content: "", state: { status: "pending" } },
  { content: "ready:Alt+z", state: { status: "pending" } },
  { content: "ready:Alt+z\r\n", state: { status: "ready", trigger: "\u001Bz" } },
  { content: "ready:F99\n", state: { status: "failed" } },
  { content: "failed", state: { status: "pending" } },
  { content: "failed\n", state: { status: "failed" } },
  { content: "what?\n", state: { status: "failed" } }
])("understands $content", ({ content, state }) => {
  expect(parsePowerShellPrefillState(content)).toEqual(state)
})

it("writes for nobody else, also after the folder was cleared", async () => {
  const first = await writeHandshakeFiles("one")
  expect((await stat(first.payloadPath)).mode & 0o777).toBe(0o600)
  // Removes the shared folder behind the writer's back; the second write must still succeed.
  await rm(dirname(first.armPath), { recursive: true })
  const second = await writeHandshakeFiles("two")
  expect(await readFile(second.payloadPath, "utf8")).toBe("two")
  await rm(dirname(second.armPath), { recursive: true })
})

/** What PowerShell is started with names its files. */
async function arm() {
  // The trailing line break must not reach the payload, but has to come back in a rejection.
  const { args, start } = await preparePowerShellPrefill("Get-Date\r\n")
  // Undoes the encoding of the last argument, base64 over UTF-16LE, so that the quoted paths can
  // be found.
  const script = Buffer.from(args.at(-1)!, "base64").toString("utf16le")
  const [, payload = ""] = /'([^']+\.payload)'/.exec(script) ?? []
  const [, state = ""] = /'([^']+\.state)'/.exec(script) ?? []
  const [type, onRejected] = [vi.fn(), vi.fn()]
  start({ type, onRejected })
  return { payload, state, type, onRejected }
}

it("presses the key that PowerShell has given the command", async () => {
  const { payload, state, type } = await arm()
  expect(await readFile(payload, "utf8")).toBe("Get-Date")
  await writeFile(state, "ready:Alt+q\n")
  await vi.waitFor(() => expect(type).toHaveBeenCalledWith("\u001Bq"))
  // The files are removed without anybody waiting for it, so they may outlive the key press for a
  // moment.
  await vi.waitFor(() => expect(existsSync(payload)).toBe(false))
})

it("hands the command back when PowerShell has no key for it", async () => {
  const { state, onRejected } = await arm()
  await writeFile(state, "failed\n")
  // The command is handed back as it was asked for, line break included, and not in its normalized
  // form.
  const rejection = { command: "Get-Date\r\n", reason: "bracketed-paste-unsupported" }
  await vi.waitFor(() => expect(onRejected).toHaveBeenCalledWith(rejection))
})
