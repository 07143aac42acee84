/*
 * Runs the sessions against one bridge door that all tests share, with files layers that record
 * what they are given. makeSessions gives a test its own sessions, account and list of debug
 * events; its open starts a request, and sees waits until a chat shows a state. Where a test needs
 * something to happen during the opening, it holds the folders back with a promise and resolves it
 * later.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it, onTestFinished, vi } from "vitest"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import type { ComputerAccessDebugEvent, SessionFolders } from "../../folder-access/index.ts"
import { createCountingFilesLayer } from "../fixtures/createCountingFilesLayer.ts"
import { QUICK_TIMING, startBridgeDoor } from "../fixtures/startBridgeDoor.ts"
import { LocalBridgeSessions } from "./LocalBridgeSessions.ts"
import { OpenBridgeChats } from "./OpenBridgeChats.ts"

let cloud: Awaited<ReturnType<typeof startBridgeDoor>>
beforeAll(async () => {
  cloud = await startBridgeDoor()
})
afterAll(() => cloud.close())

const owner = { organizationId: "studio", workspaceId: "main", userId: "ada" }
/**
 * Never reset, because the tests share one door and a request id must not come twice.
 */
let requestCount = 0

/** The sessions of one account, on computers whose files layer is only counted. */
function makeSessions(openChats?: OpenBridgeChats) {
  const debugEvents: ComputerAccessDebugEvent[] = []
  // Read at each call of getAuthSessionVersion, so a test changes the account by raising the
  // number.
  const account = { version: 1 }
  const sessions = new LocalBridgeSessions({
    getBaseUrl: () => cloud.baseUrl,
    getAuthSessionVersion: () => account.version,
    buildWendleWsHandshakeOptions: () => Promise.resolve({ headers: {} }),
    sendDebugEvent: (event) => debugEvents.push(event),
    timing: QUICK_TIMING,
    ...(openChats && { openChats })
  })
  return {
    sessions,
    debugEvents,
    account,
    // Returns before the session is open. The records it gives belong to the same files layer that
    // the session will get, so a test can look at them later.
    open: (chat: ChatReference, readFolders = () => Promise.resolve(foldersOf("/work"))) => {
      const requestId = `request-${++requestCount}`
      const counting = createCountingFilesLayer()
      const createFilesLayer = () => Promise.resolve(counting.filesLayer)
      sessions.open({ chat, owner, requestId }, { readFolders, createFilesLayer })
      return { requestId, ...counting }
    },
    sees: (chat: ChatReference, state: string | null) =>
      vi.waitFor(() => expect(sessions.states.read(chat)).toBe(state))
  }
}

const foldersOf = (...authorizedFolders: readonly string[]): SessionFolders => ({
  authorizedFolders,
  windowsAuthorizedFolders: []
})

it("takes a draft's sessions along to its chat, also one that still opens", async () => {
  const { sessions, open, sees } = makeSessions()
  const [draft, chat] = [{ draftKey: "draft" }, { chatId: "chat" }]
  open(draft)
  await sees(draft, "connected")
  // Keeps the second session in its reading of folders while the draft becomes a chat.
  const folders = Promise.withResolvers<SessionFolders>()
  const opening = open(draft, () => folders.promise)
  const shown: unknown[] = []
  // Tells the current state at once, which is null: the second open has cleared the "connected" of
  // the first session.
  sessions.states.follow(draft, (state) => shown.push(state))

  sessions.assignLocalBridgeSessionsToChat("draft", "chat")
  expect(sessions.hasLocalBridgeSessions("chat")).toBe(true)
  folders.resolve(foldersOf())
  await sees(chat, "connected")
  // Whoever followed the draft hears of the chat.
  expect(shown).toEqual([null, "connected"])

  // The workspace names another chat than the one assigned during the opening, so the session must
  // fail. If the workspace got through first, the race would give something other than "refused".
  await expect(
    Promise.race([
      cloud.openWorkspace(opening.requestId, "another chat"),
      sees(chat, "failed").then(() => "refused")
    ])
  ).resolves.toBe("refused")
})

it("gives a files layer what has changed while it was made", async () => {
  const { sessions, open, sees } = makeSessions()
  const chat = { chatId: "chat" }
  const first = Promise.withResolvers<SessionFolders>()
  // The first reading hangs until the changes below have been made, and any later one gives the
  // new folders.
  const readFolders = vi
    .fn<() => Promise<SessionFolders>>()
    .mockReturnValueOnce(first.promise)
    .mockResolvedValue(foldersOf("/new"))
  const { folders, approvedFiles } = open(chat, readFolders)
  sessions.setLocalBridgeSessionsFolders(chat, ["/new"])
  sessions.setLocalBridgeSessionsApprovedProtectedFiles(chat, ["/.env"])
  sessions.setLocalBridgeSessionsApprovedProtectedFiles(chat, ["/.env", "/.key"])
  first.resolve(foldersOf("/old"))
  await sees(chat, "connected")
  // The old folders were read before there was a files layer and never went through its setter. Of
  // the two lists of approved files only the last arrives.
  expect(folders).toEqual([["/new"]])
  expect(approvedFiles).toEqual([["/.env", "/.key"]])

  // The files layer is there by now, so the change reaches it within the call, and an empty list
  // is passed on like any other.
  sessions.setLocalBridgeSessionsFolders(chat, [])
  expect(folders.at(-1)).toEqual([])
})

/**
 * The drive goes into each identity, so folders on different drives differ although both are named
 * Work.
 */
const folderOnDrive = (drive: string): WindowsFolderDescriptor => ({
  drive,
  rootSource: `volume of ${drive}`,
  rootIdentity: { volume: drive, id: "0".repeat(32) },
  components: [{ name: "Work", identity: { volume: drive, id: "1".repeat(32) } }]
})

it("only takes Windows folders away when it is told to keep some", async () => {
  const { sessions, open, sees } = makeSessions()
  const chat = { chatId: "chat" }
  const { folders } = open(chat)
  await sees(chat, "connected")
  const [c, d, e] = [folderOnDrive("C"), folderOnDrive("D"), folderOnDrive("E")]
  sessions.setLocalBridgeSessionsFolders(chat, ["C:\\Work", "D:\\Work"], [c, d])
  // The session holds C and D and is told to keep D and E: D stays, and E is not added. Keeping E
  // alone then leaves nothing.
  sessions.setLocalBridgeSessionsFolders(chat, ["D:\\Work", "E:\\Work"], [d, e], true)
  sessions.setLocalBridgeSessionsFolders(chat, ["E:\\Work"], [e], true)
  expect(folders).toEqual([["C:\\Work", "D:\\Work"], ["D:\\Work"], []])
})

it("opens nothing for an account that has gone", async () => {
  const { open, sees, account, debugEvents } = makeSessions()
  const folders = Promise.withResolvers<SessionFolders>()
  const chat = { chatId: "chat" }
  const { requestId } = open(chat, () => folders.promise)
  // The entry still carries version 1, so its handshake is refused as soon as the folders are
  // there.
  account.version++
  folders.resolve(foldersOf())
  await sees(chat, "failed")
  // The single attempt shows that a refusal for the account isn't tried again.
  expect(debugEvents).toEqual([
    expect.objectContaining({
      failure: "bridge_open",
      error_type: "unauthorized",
      attempt_count: 1,
      request_id: requestId,
      chat_id: "chat"
    })
  ])
})

it("ends without a report when the workspace is done, or when it is told to", async () => {
  const { sessions, open, sees, debugEvents } = makeSessions()
  const [done, told, kept] = [{ chatId: "done" }, { chatId: "told" }, { chatId: "kept" }]
  const { requestId } = open(done)
  open(told)
  open(kept)
  await Promise.all([sees(done, "connected"), sees(told, "connected"), sees(kept, "connected")])
  // Closed from the side of the workspace, which has to count as a normal end and not as a drop.
  await (await cloud.openWorkspace(requestId, "done")).close()
  await sees(done, "ended")
  // Compares the object itself, which works because the entry keeps the chat that was passed to
  // open.
  sessions.endSessions(({ chat }) => chat === told)
  // endSessions clears the state, whereas the end by the workspace above leaves "ended" to be
  // seen.
  expect(sessions.states.read(told)).toBeNull()
  expect([done, told, kept].map(({ chatId }) => sessions.hasLocalBridgeSessions(chatId))).toEqual([
    false,
    false,
    true
  ])
  expect(debugEvents).toEqual([])
})

it("tells the chats that still needed this computer when the app ended, and no others", async () => {
  const folder = mkdtempSync(join(tmpdir(), "open-bridges-"))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  // Both starts use the same file, so the second finds what the first has stored.
  const startApp = () => makeSessions(new OpenBridgeChats(join(folder, "chats.json")))
  const [done, cut] = [{ chatId: "done" }, { chatId: "cut" }]
  const { sessions, open, sees } = startApp()
  const { requestId } = open(done)
  open({ draftKey: "draft" })
  // From here on the chat is in the file, since a draft has no id to store.
  sessions.assignLocalBridgeSessionsToChat("draft", "cut")
  await sees(done, "connected")
  await (await cloud.openWorkspace(requestId, "done")).close()
  await sees(done, "ended")
  // Leaves the file as it is: the finished chat went out of it when its session ended, and the
  // other is still in it.
  sessions.close()

  const next = startApp()
  expect([done, cut].map((chat) => next.sessions.states.read(chat))).toEqual([null, "failed"])
  // A chat left as failed can be opened again, and the new session replaces that state.
  next.open(cut)
  await next.sees(cut, "connected")
})

it("never runs a tool for folders in the place of a program's tool of that name", async () => {
  const { open } = makeSessions()
  const { requestId, ran } = open({ chatId: "chat" })
  const line = cloud.lineOf(requestId)
  const { promise: answer, resolve } = Promise.withResolvers<unknown>()
  // Set before the line starts, so that the answer can't come before there is someone to take it.
  Object.assign(line, { onmessage: resolve })
  line.open("chat")
  await line.start()
  // The name alone could also mean a tool of the files layer; the mark in _meta makes it a call
  // for a program's tool.
  const params = {
    name: "count",
    arguments: { name: "mine" },
    _meta: { "oska/appTool": true }
  }
  await line.send({ jsonrpc: "2.0", id: 1, method: "tools/call", params })
  // The rejection of refuseAppTool arrives as an error result under the id of the call, and the
  // files layer has run nothing.
  expect(await answer).toMatchObject({ id: 1, result: { isError: true } })
  expect(ran).toEqual([])
})
