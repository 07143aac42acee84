/*
 * Tests how sessions are opened, shared, closed and handed over. Most tests run the manager on a
 * fake connection whose answers can be held back, made to fail or come from a runtime that is no
 * longer alive, and read the order of requests and releases from one shared list. They cover
 * openings that overlap with closing or deleting, subagents that belong to their parent, and views
 * that end. The last test uses two hosts instead, to show that a session is worked on in one place
 * at a time.
 */
import { expect, it } from "vitest"
import { AppServerResponseError } from "../connection/failures.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { aHost, isAtRest, messagesOf, said, textsOf, waitUntil } from "../fixtures/aHost.ts"
import { aState } from "../fixtures/aState.ts"
import { publicStateFromReplica } from "../replica/publicState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { AttachedSessionManager } from "./AttachedSessionManager.ts"
import { scratchOpenParams, sessionOpenParams } from "./openParams.ts"

/** "parent" has a subagent "child", and "fork" is a copy of it. Opening waits until the test lets it go on. */
function aManager() {
  // Requests and releases go into the same list, so a test can check their order against each
  // other.
  const asked: string[] = []
  let gate: Promise<void> = Promise.resolve()
  let isAlive = true
  let isReadable = true
  const children = ["child"].map((id) => ({
    id,
    agentType: "explorer",
    agentPath: id,
    status: { type: "idle" as const },
    createdAt: 1,
    updatedAt: 1
  }))
  // "child" and "fork" both name "parent" as their parent session. Only the parent's own list of
  // child sessions tells them apart.
  const stateOf = (id: string) =>
    aState({
      session: { id, cwd: "/a", ...(id !== "parent" && { parentSessionId: "parent" }) },
      childSessions: id === "parent" ? children : []
    })
  const connection = {
    isOpen: () => isAlive,
    processId: () => 1,
    onMessage: () => () => {},
    onError: () => () => {},
    requestParsed: async (method: string, { sessionId }: { readonly sessionId: string }) => {
      // Noted before the gate, so a request that is still held back shows up already.
      asked.push(`${method} ${sessionId}`)
      await gate
      // Looked up after the gate, so a held request fails or succeeds by what is set when it goes
      // on.
      if (!isReadable) throw new Error("Not readable")
      return { state: stateOf(sessionId) }
    }
  } as unknown as RpcAppServerConnection
  const manager = new AttachedSessionManager({
    acquireConnection: async () => ({
      connection,
      discard: async () => {},
      release: async (id) => void asked.push(`release ${id}`)
    }),
    acquireConnectionOn: async () => undefined,
    latestState: async (state) => state,
    isClosed: () => false,
    // Stored sessions are read without the gate and are not noted in `asked`. `setReadable` has no
    // effect on them either; only "gone" fails.
    readLocalSession: async (id) => {
      if (id === "gone") throw new Error("Not readable")
      const state = publicStateFromReplica(replicaStateFromWire(stateOf(id)))
      return { codeSessionId: id, projectId: "p", state }
    },
    sessionProject: async () => null,
    onStateChanged: () => {},
    onChildChanged: () => {},
    onArtifactEvent: () => {},
    onSubscriptionEvent: () => {}
  })
  // Holds back requests made from now on, until the returned function is called. The gate is not
  // put back, but once resolved it lets later requests straight through.
  const hold = () => {
    const { promise, resolve } = Promise.withResolvers<void>()
    gate = promise
    return resolve
  }
  const setAlive = (alive: boolean) => void (isAlive = alive)
  const setReadable = (readable: boolean) => void (isReadable = readable)
  return { manager, asked, hold, setAlive, setReadable }
}

it("never opens a session that is just being deleted", async () => {
  const { manager } = aManager()
  const { promise, resolve: finish } = Promise.withResolvers<string[]>()
  // The last argument picks from the result the ids that are really gone. Here the removal is
  // asked for "a" and "b" but reports only "a".
  const removing = manager.whileRemoving(
    ["a", "b"],
    () => promise,
    (ids) => new Set(ids)
  )
  // Both are asked for while the removal is still pending, so they have to wait for its result:
  // "a" is then refused, and "b" opens as usual.
  const [gone, kept] = [manager.require("a", "view"), manager.require("b", "view")]
  finish(["a"])
  await expect(gone).rejects.toMatchObject({ code: "not_found", message: "Session not found: a" })
  expect((await kept).codeSessionId).toBe("b")
  expect(await removing).toEqual(["a"])
})

it("closes a session that is still being opened, and opens it anew afterwards", async () => {
  const { manager, asked, hold } = aManager()
  // Must come before `require`, or the opening could be over before the closing starts.
  const letGo = hold()
  const opening = manager.require("a", "view")
  const closing = manager.closeAttached("a")
  letGo()
  await Promise.all([opening, closing])
  expect(asked).toEqual(["session/resume a", "release a"])
  expect(manager.get("a")).toBeUndefined()
  // Nothing is attached any more, so this adds no second release. The list therefore grows from
  // two to three with the new opening alone.
  await manager.closeAttached("a")
  await manager.require("a", "view")
  expect(asked).toHaveLength(3)
})

it("opens a session anew whose runtime has died right after its answer", async () => {
  const { manager, setAlive } = aManager()
  // The request is still answered, but the connection no longer counts as open. The opening must
  // fail, and the failed attempt must not be kept, or the next `require` would get it again.
  setAlive(false)
  await expect(manager.require("a", "view")).rejects.toThrow("App server connection closed")
  setAlive(true)
  expect((await manager.require("a", "view")).codeSessionId).toBe("a")
})

it("tells subagents from copies", async () => {
  const { manager } = aManager()
  const answers = ["child", "fork"].map((id) => manager.isSubagent(id))
  expect(await Promise.all(answers)).toEqual([true, false])
  // With no parent open, the subagent is opened by itself. The second call finds it attached,
  // which shows in the route.
  expect((await manager.requireLive("child", "view")).route).toBe("opened_subagent")
  expect((await manager.requireLive("child", "view")).route).toBe("attached")
  await manager.closeAttached("child")
  const late = manager.requireLiveOwner("child", "view")
  await expect(late).rejects.toThrow("Subagent child is no longer live")
})

it("leaves a subagent to its parent, also while it can't be read", async () => {
  const { manager, setReadable } = aManager()
  await manager.require("parent", "view")
  // The parent stays attached and only reading fails. The error has to reach the caller; opening
  // the child by itself would take it away from its parent.
  setReadable(false)
  for (const live of [
    manager.requireLive("child", "interrupt"),
    manager.requireLiveOwner("child", "interrupt")
  ]) {
    await expect(live).rejects.toThrow("Could not read subagent child")
  }
  setReadable(true)
  expect((await manager.requireLive("child", "interrupt")).route).toBe("subagent")
})

it("has who looks at a stored subagent look again once its parent is open", async () => {
  const { manager } = aManager()
  const stored = publicStateFromReplica(replicaStateFromWire(aState({ session: { id: "child" } })))
  const patches = manager.subscribe("child", stored)
  await patches.next()
  // The first `next` has taken what was there, so this one is left waiting. The expectation is
  // attached before the parent opens, so that the rejection already has a handler when it comes.
  const more = expect(patches.next()).rejects.toThrow("The subagent's parent has it now")
  await manager.require("parent", "view")
  await more
  expect(await manager.liveChild("child")).toBeDefined()
})

it("ends all that pages follow, also stored sessions and subagents", async () => {
  const { manager } = aManager()
  await manager.require("parent", "view")
  const child = await manager.liveChild("child")
  const stored = publicStateFromReplica(replicaStateFromWire(aState({ session: { id: "other" } })))
  const views = [child!.subscribe(), manager.subscribe("other", stored)]
  for (const view of views) await view.next()
  // Each view is now waiting for a second value, so `endViews` has to wake a waiting reader, and
  // it ends with `done` rather than with an error.
  const ends = views.map((view) => view.next())
  manager.endViews()
  expect(await Promise.all(ends)).toMatchObject([{ done: true }, { done: true }])
})

it("remembers which sessions only apps have opened", async () => {
  const { manager } = aManager()
  const forChild = manager.requireForApp("child")
  await expect(forChild).rejects.toMatchObject({ data: { code: "mcp_app_unavailable" } })
  await expect(manager.requireForApp("gone")).rejects.toThrow("Not readable")
  // The opening failed, so no mark may stay behind for the session.
  expect(manager.openedForAppsOnly("gone")).toBe(false)
  await manager.requireForApp("parent")
  expect(manager.openedForAppsOnly("parent")).toBe(true)
  // Now a person looks at the session as well, so unloading it must leave it attached.
  await manager.require("parent", "view")
  await manager.unloadAttached("parent")
  expect(manager.get("parent")).toBeDefined()
})

it("lets a session reach its own folder and its attachments", () => {
  expect(sessionOpenParams("/a", "/files", [], undefined).agentConfig).toEqual({
    cwd: "/a",
    workspaceRoots: ["/a", "/files"],
    trustWorkspace: true
  })
  // Without a folder or attachments there are no roots at all, not even an empty path.
  expect(scratchOpenParams(undefined).agentConfig).toEqual({ workspaceRoots: [] })
})

it("works in a session where it is held, and sees from elsewhere what is said there", async () => {
  const { sessions, folder, another } = aHost()
  const session = await sessions.start(folder, "p1", undefined)
  await session.sendMessage(said("What is here?"), "m1")
  await waitUntil(() => isAtRest(session))

  const other = another()
  const { codeSessionId: id } = session
  const opening = other.sessions.require(id, "sendMessage")
  // The first host still holds the session, so working in it from the second is refused, while
  // reading what is stored still works and gives the same texts.
  await expect(opening).rejects.toBeInstanceOf(AppServerResponseError)
  const seen = await other.catalogue.readLocalSession(id)
  expect(textsOf(messagesOf(seen))).toEqual(textsOf(messagesOf(session)))

  // Closing lets go of the session, and only then can the other host take it.
  await sessions.closeAttached(id)
  const taken = await other.sessions.require(id, "sendMessage")
  await taken.sendMessage(said("And now?"), "m2")
  await waitUntil(() => isAtRest(taken))
  // One message came from each host, and the history in the second has to show both.
  expect(textsOf(messagesOf(taken)).filter((text) => text.startsWith("> "))).toHaveLength(2)
})
