/*
 * Sends a shell command from a workspace through the bridge to a built files layer, while the door
 * disturbs the connection in both directions. The same call is made twice, before and after
 * approval, and the file on disk shows whether the command ran.
 */
import { mkdirSync, mkdtempSync, readFileSync, realpathSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it } from "vitest"
import type { Verdict } from "#shared/desktop/files-layer/messages.ts"
import { buildHelpers } from "../../../scripts/buildApp.ts"
import { createFilesLayerHost } from "../files-layer-host/fixtures/openFilesLayer.ts"
import { QUICK_TIMING, startBridgeDoor } from "./fixtures/startBridgeDoor.ts"
import { openLocalBridgeDesktopSession } from "./session/openLocalBridgeDesktopSession.ts"

/**
 * The system's temporary folder can be a symbolic link, as on macOS; the resolved path keeps later
 * path comparisons from failing over that.
 */
const root = realpathSync(mkdtempSync(join(tmpdir(), "oska-local-bridge-")))
const folder = join(root, "shared")
let cloud: Awaited<ReturnType<typeof startBridgeDoor>>

beforeAll(async () => {
  mkdirSync(folder)
  cloud = await startBridgeDoor()
  await buildHelpers(join(root, "programs"))
})
afterAll(() => {
  cloud.close()
  rmSync(root, { recursive: true, maxRetries: 5 })
})

it("waits for the person's word, then changes the file once, though the connection breaks all the time", async () => {
  const file = join(folder, "notes.txt")
  writeFileSync(file, "old\n")
  let verdict: Verdict = {
    type: "awaiting_approval"
  }
  const { transport } = createFilesLayerHost({
    folder,
    undoFolder: join(root, "undo"),
    worker: join(root, "programs/files-layer.js"),
    // Reads the variable whenever it is asked, so assigning `verdict` below is enough to approve
    // the second call.
    rule: () => verdict
  })
  cloud.door.disturb({
    toComputer: { 1: "cut", 3: "last", 5: "cut" },
    toWorkspace: { 2: "cut", 4: "last" }
  })
  // Not awaited yet: the workspace's end opens while the session is still connecting.
  const opening = openLocalBridgeDesktopSession({
    baseUrl: cloud.baseUrl,
    requestId: "request",
    chatId: "chat",
    filesLayer: transport,
    timing: QUICK_TIMING,
    buildHandshake: () => Promise.resolve({ headers: {} }),
    onStateChange: () => {},
    onSessionEvent: () => {}
  })
  const workspace = await cloud.openWorkspace("request", "chat")
  const session = await opening
  const call = {
    toolCallId: "call-1",
    tool: "bash",
    arguments: { command: "echo new >> notes.txt" }
  }
  expect(await workspace.call(call)).toEqual({
    type: "await_desktop_approval",
    toolCallId: "call-1"
  })
  // The first call came back without an answer from the command, and must have left no trace.
  expect(readFileSync(file, "utf8")).toBe("old\n")
  verdict = { type: "apply" }
  expect(await workspace.call(call)).toMatchObject({
    type: "answered",
    result: { structuredContent: { exitCode: 0 } }
  })
  // The command appends, so a call delivered twice would leave a second `new` here.
  expect(readFileSync(file, "utf8")).toBe("old\nnew\n")
  session.close()
})
