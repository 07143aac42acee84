/*
 * Drives the host's process transport against a fake process that speaks only when a test tells it
 * to, so each test decides the order of messages and the passing of time. `openHost` wires a
 * transport with default callbacks, and `startHost` also plays the fork, the spawn and the started
 * message. What the transport posts to the process collects in `helper.got`, and what it hands
 * back to its caller collects in `answers`. The last two tests need no host: they check the hash
 * of a call's arguments and the environment of the process.
 */
import { mkdirSync, mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type {
  MessageFromFilesLayer,
  MessageToFilesLayer
} from "#shared/desktop/files-layer/messages.ts"
import { Emitter } from "../../../desktop-shell/Emitter.ts"
import type { HelperEvents } from "../../../desktop-shell/interface/System.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { readUndoFolder } from "../apply-records/index.ts"
import type { JsonRpcMessage } from "../files-layer/index.ts"
import { createFilesLayerEnvironment } from "./createFilesLayerEnvironment.ts"
import { createFilesLayerProcessTransport } from "./createFilesLayerProcessTransport.ts"
import type { FilesLayerHostOptions, FilesLayerProcess } from "./hostInterfaces.ts"
import { readRelayedCall } from "./readRelayedCall.ts"
import { FILES_LAYER_WATCHDOG } from "./watchPulse.ts"

// The watchdog's interval then moves only when a test advances the clock. `vi.waitFor` also
// advances fake timers a little with each check.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** A process that does nothing by itself. */
class SilentProcess extends Emitter<HelperEvents> {
  readonly got: MessageToFilesLayer[] = []
  isForked = false
  isKilled = false

  post(message: unknown): void {
    this.got.push(message as MessageToFilesLayer)
  }
  kill(): boolean {
    this.isKilled = true
    return true
  }
  say(message: MessageFromFilesLayer): void {
    this.emit("message", message)
  }
  /** The last message of a kind. */
  last<Kind extends MessageToFilesLayer["kind"]>(kind: Kind) {
    // Undefined when no such message was posted, which tests use to show that nothing has gone out
    // yet.
    return this.got.findLast(
      (message): message is Extract<MessageToFilesLayer, { kind: Kind }> => message.kind === kind
    )
  }
}

function openHost(options: Partial<FilesLayerHostOptions> = {}) {
  const helper = new SilentProcess()
  const transport = createFilesLayerProcessTransport({
    folderPath: "/home/ada/work",
    inputs: {},
    approvedProtectedFiles: [],
    // The transport gets hold of the helper only here, so an event emitted before the fork would
    // have no listener. Tests wait for `isForked` first.
    fork() {
      helper.isForked = true
      return helper as unknown as FilesLayerProcess
    },
    ruleOnChangeSet: async () => ({ verdict: { type: "apply" } }),
    ruleOnProtectedReads: async () => ({ type: "undecided" }),
    upload: async () => "completed",
    download: async () => ({ outcome: "failed", files: [] }),
    moveToTrash: async () => {},
    readRequestIds: () => ({ requestId: "request", chatId: null }),
    reportDebugEvent: () => {},
    log: getLogger("test"),
    ...options
  })
  const answers: JsonRpcMessage[] = []
  // Collects both the answers relayed from the process and those that the transport makes up
  // itself.
  Object.assign(transport, { onmessage: (message: JsonRpcMessage) => answers.push(message) })
  return { helper, transport, answers }
}

async function startHost(options: Partial<FilesLayerHostOptions> = {}) {
  const host = openHost(options)
  // Not awaited yet: the promise settles only after the spawn and the started message, and the
  // fake process sends neither by itself.
  const started = host.transport.start()
  await vi.waitFor(() => expect(host.helper.isForked).toBe(true))
  host.helper.emit("spawn")
  host.helper.say({ kind: "started" })
  await started
  return host
}

/** Lets all that waits for nothing but a promise go on. */
const settle = () => vi.advanceTimersByTimeAsync(0)

/**
 * Without `meta` the call carries no tool call id, so there is nothing to look up a recorded
 * answer by.
 */
const callOf = (id: number, name = "bash", meta = {}) => ({
  jsonrpc: "2.0",
  id,
  method: "tools/call",
  params: { name, arguments: {}, _meta: meta }
})

it("starts once, and not after it was closed", async () => {
  const { transport } = await startHost()
  await expect(transport.start()).rejects.toThrow("The Files Layer process was already started.")

  const closed = openHost()
  const started = closed.transport.start()
  // Lets the start get as far as the fork, so that the close falls between the fork and the spawn.
  await settle()
  await closed.transport.close()
  // A spawn that comes after the close must not send the start message, so `got` stays empty.
  closed.helper.emit("spawn")
  await expect(started).rejects.toThrow("The Files Layer process was closed.")
  expect(closed.helper.isKilled).toBe(true)
  expect(closed.helper.got).toEqual([])
  await expect(closed.transport.send(callOf(1))).rejects.toThrow("isn't running")
})

it("answers for a process that has gone silent, and from then on", async () => {
  const { helper, transport, answers } = await startHost()
  await transport.send(callOf(1, "file_system.edit"))
  await transport.send({ jsonrpc: "2.0", id: 2, method: "tools/list" })
  const { maxUnansweredPings, pingIntervalMs } = FILES_LAYER_WATCHDOG
  // Counted from the start of the watch, the ticks at 5, 10, 15, 20 and 25 seconds each send a
  // ping and raise the count to 5. The tick at 30 seconds finds 5 unanswered and reports the
  // silence.
  await vi.advanceTimersByTimeAsync(maxUnansweredPings * pingIntervalMs)
  expect(helper.isKilled).toBe(false)
  await vi.advanceTimersByTimeAsync(pingIntervalMs)
  expect(helper.isKilled).toBe(true)
  // A tool call gets a result that is marked as an error, while any other request, such as
  // `tools/list`, gets a JSON-RPC error.
  const stopped = { isError: true, structuredContent: { code: "files_layer_stopped" } }
  expect(answers).toMatchObject([
    { id: 1, result: stopped },
    { id: 2, error: { code: -32603 } }
  ])
  // A notification has no id and so gets no answer, which is why only the answer to call 3
  // follows.
  await transport.send({ jsonrpc: "2.0", method: "notifications/initialized" })
  await transport.send(callOf(3))
  // What it still had to say comes too late: each request has one answer.
  helper.say({ kind: "mcp", message: { jsonrpc: "2.0", id: 1, result: {} } })
  await settle()
  expect(answers.slice(2)).toMatchObject([{ id: 3, result: stopped }])
})

it("starts with the folders that the user has shared by then", async () => {
  const { helper, transport } = openHost({ inputs: { authorizedFolders: ["/old"] } })
  void transport.start()
  await vi.waitFor(() => expect(helper.isForked).toBe(true))
  // Between the fork and the spawn nothing has been posted yet, so the new folders replace those
  // from `inputs` in the start message.
  transport.setAuthorizedFolders(["/new"])
  helper.emit("spawn")
  expect(helper.last("start")?.inputs).toEqual({ authorizedFolders: ["/new"] })
  // Once the start message is out, a change travels as a message of its own, even when the list is
  // empty.
  transport.setAuthorizedFolders([])
  expect(helper.last("authorized_folders")).toMatchObject({ folders: [] })
})

it("lives as long as the process answers", async () => {
  const { helper } = await startHost()
  // That makes 15 ticks. Each pong sets the count back to 0; without them the sixth tick would end
  // the process.
  for (let count = 0; count < 3 * FILES_LAYER_WATCHDOG.maxUnansweredPings; count++) {
    await vi.advanceTimersByTimeAsync(FILES_LAYER_WATCHDOG.pingIntervalMs)
    helper.say({ kind: "pong" })
  }
  expect(helper.isKilled).toBe(false)
})

it("takes no second request with the id of one that is pending or was cancelled", async () => {
  const { helper, transport, answers } = await startHost()
  await transport.send(callOf(1))
  // Refused at once, while the first call with this id stays pending.
  await transport.send(callOf(1))
  await transport.send(callOf(2))
  const cancelled = { method: "notifications/cancelled", params: { requestId: 2 } }
  await transport.send({ jsonrpc: "2.0", ...cancelled })
  // The id stays taken after the cancellation. A late answer to the old call could otherwise not
  // be told from an answer to the new one.
  await transport.send(callOf(2))
  expect(answers).toMatchObject([
    { id: 1, error: { code: -32600 } },
    { id: 2, error: { code: -32600 } }
  ])
  // The refused duplicate has not used up the first call's answer, which still gets through.
  helper.say({ kind: "mcp", message: { jsonrpc: "2.0", id: 1, result: {} } })
  await settle()
  expect(answers[2]).toEqual({ jsonrpc: "2.0", id: 1, result: {} })
})

const withCallId = (toolCallId: string) => ({ "oska/toolCallId": toolCallId })

it("keeps the order of messages while it looks for the user's answer, and refuses what was declined", async () => {
  const answer = Promise.withResolvers<null>()
  const { helper, transport, answers } = await startHost({
    takeRecordedAnswer: ({ toolCallId }) =>
      toolCallId === "slow"
        ? answer.promise
        : Promise.resolve({
            type: "rejected",
            words: "not today",
            approval: { approvalEnd: "refusedWithWords" }
          })
  })
  // Sent without waiting in between. The answer for call 2 is there at once, and call 3 has none
  // to look up, yet both must wait behind call 1.
  const sent = [
    transport.send(callOf(1, "bash", withCallId("slow"))),
    transport.send(callOf(2, "bash", withCallId("declined"))),
    transport.send(callOf(3))
  ]
  await settle()
  expect(helper.last("mcp")).toBeUndefined()
  // Null means that the user has answered nothing, so call 1 goes to the process as usual.
  answer.resolve(null)
  await Promise.all(sent)
  // Call 2 never reaches the process: it is answered on the spot, with the user's own words.
  const relayed = helper.got.flatMap((message) => (message.kind === "mcp" ? [message.message] : []))
  expect(relayed).toMatchObject([{ id: 1 }, { id: 3 }])
  expect(answers).toMatchObject([{ id: 2, result: { isError: true } }])
  expect(JSON.stringify(answers)).toContain("not today")
})

it("moves to the Trash only what was let through, and each path once", async () => {
  const trashed: string[] = []
  const { helper, transport } = await startHost({
    folderPath: import.meta.dirname,
    moveToTrash: async (path) => void trashed.push(path)
  })
  // The process's messages below refer to this call by `callId: 1`.
  await transport.send(callOf(1))
  const name = "filesLayerHost.test.ts"
  const path = `/local-mount/${name}`
  const trash = async (asked: string) => {
    helper.say({ kind: "trash", requestId: 9, callId: 1, path: asked })
    // The disk is asked first.
    await vi.waitFor(() => expect(helper.got.at(-1)?.kind).toBe("trashed"))
    // Taken out of the list, so that the next wait can't be satisfied by this reply.
    return helper.got.pop()
  }
  // The file exists, but no change set has named it yet.
  expect(await trash(path)).toMatchObject({ outcome: "refused" })
  helper.say({
    kind: "change_set",
    requestId: 1,
    callId: 1,
    toolName: "bash",
    entries: [{ type: "trashed", path, kind: "file", innerFileCount: 1 }],
    stagingFolders: [],
    nameFoldings: []
  })
  await settle()
  expect(helper.last("ruled")).toMatchObject({ verdict: { type: "apply" } })
  expect(await trash("/local-mount/../x")).toMatchObject({ outcome: "refused" })
  expect(await trash(path)).toMatchObject({ outcome: "trashed" })
  // The fake leaves the file on the disk, so this refusal doesn't come from a missing file: the
  // first move has used up the permission.
  expect(await trash(path)).toMatchObject({ outcome: "refused" })
  // The callback gets the path on the disk, not the one under `/local-mount`.
  expect(trashed).toEqual([`${import.meta.dirname}/${name}`])
})

it("uploads once at a time, and no more than the call may", async () => {
  const upload = Promise.withResolvers<"completed">()
  const { helper, transport } = await startHost({ upload: () => upload.promise })
  const call = callOf(1, "file_system.read_file", {
    "oska/upload": { url: "https://files.example/1" }
  })
  await transport.send({
    ...call,
    params: { ...call.params, arguments: { file_path: "/local-mount/scan.pdf" } }
  })
  const ask = (requestId: number, size: number) =>
    helper.say({ kind: "upload", requestId, callId: 1, bytes: new Uint8Array(size) })
  // Too large, and refused before anything is uploaded, so it doesn't stand in the way of request
  // 2.
  ask(1, 60_000_000)
  ask(2, 5)
  // Request 2 is still open here. This one is refused rather than queued, so its outcome comes
  // before that of request 2.
  ask(3, 5)
  await settle()
  upload.resolve("completed")
  await settle()
  const outcomes = helper.got.flatMap((message) =>
    message.kind === "uploaded" ? [[message.requestId, message.outcome]] : []
  )
  expect(outcomes).toEqual([
    [1, "refused"],
    [3, "refused"],
    [2, "completed"]
  ])
})

const hashOf = (values: unknown) =>
  readRelayedCall({ method: "tools/call", params: { name: "bash", arguments: values } })
    ?.argumentsHash

it("orders changes that are done in the same millisecond", async () => {
  const undoFolder = mkdtempSync(join(tmpdir(), "oska-host-"))
  const { helper, transport } = await startHost({ undoFolder })
  const entries = [{ type: "folder_created", path: "/local-mount/a", mode: 0o755 }] as const
  for (const callId of [1, 2]) {
    const records = `1700000000000-0000000${callId}`
    mkdirSync(join(undoFolder, records))
    await transport.send(callOf(callId))
    const call = { callId, toolName: "bash" }
    const question = { ...call, entries, records, stagingFolders: [], nameFoldings: [] }
    helper.say({ kind: "change_set", requestId: callId, ...question })
    await vi.waitFor(() => expect(helper.last("ruled")?.requestId).toBe(callId))
    // Both reports arrive at the same instant, so the clock alone would give both changes the same
    // `appliedAt`. The second must be moved on by 1 ms.
    vi.setSystemTime(0)
    const figures = { counts: {} as never, bytes: 0, decisionMs: 0, applyMs: 0 }
    helper.say({ kind: "change_set_report", ...call, ...figures, outcome: "applied" })
  }
  // Filing goes on after the report has been taken in, so the folder is read until both records
  // are there.
  await vi.waitFor(async () => {
    const { filed } = await readUndoFolder(undoFolder)
    const [first, second] = filed.map(({ changeSet }) => changeSet.appliedAt)
    expect(second! - first!).toBe(1)
  })
  rmSync(undoFolder, { recursive: true })
})

it("knows a call by its arguments, whatever their order", () => {
  // Members are sorted at every depth, so both become `{"a":[1,{"b":"é","c":null}],"z":true}`
  // before they are hashed.
  expect(hashOf({ a: [1, { c: null, b: "é" }], z: true })).toBe(
    hashOf({ z: true, a: [1, { b: "é", c: null }] })
  )
  // The order of a list is part of its value and must change the hash.
  expect(hashOf({ a: [1, 2] })).not.toBe(hashOf({ a: [2, 1] }))
  // Absent arguments count as an empty object.
  expect(hashOf(undefined)).toBe(hashOf({}))
})

it("gives the process a few variables, and needs to know where Windows is", () => {
  const folders = { temporaryDirectory: "T", windowsDirectory: String.raw`C:\Windows` }
  // An exact comparison: a further variable would fail it, whereas the Windows check below allows
  // more than it lists.
  expect(createFilesLayerEnvironment({ platform: "linux", ...folders })).toEqual({ TMPDIR: "T" })
  expect(createFilesLayerEnvironment({ platform: "win32", ...folders })).toMatchObject({
    SystemRoot: String.raw`C:\Windows`,
    PATH: String.raw`C:\Windows\System32`
  })
  expect(() =>
    createFilesLayerEnvironment({
      platform: "win32",
      temporaryDirectory: "T",
      windowsDirectory: ""
    })
  ).toThrow("Windows SystemRoot is unavailable")
})
