/*
 * Tests how the page and the main process talk, with real window messages and message ports, and
 * how clients and listeners are kept. The helper ask sends tab requests to a mounted gallery
 * example, and answerConnections puts a test transport on the window for connectOskaModule. The
 * last two tests need neither and call makeRuntimes and makeTabChannel directly.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import { codeSessionScope, portMessage, tabMessage } from "#shared/desktop/modules/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import gallery from "../examples/modules.gallery.tsx"
import { notesModule } from "../examples/notes/notesModule.ts"
import { connectOskaModule } from "./connectOskaModule.ts"
import { makeRuntimes } from "./makeRuntimes.ts"
import { makeTabChannel } from "./makeTabChannel.ts"

/** Asks the page as the main process does, over the bridge script. */
function ask(channel: string, input: object): Promise<unknown> {
  // The second port travels with the request and the first hears the reply. A port that listens
  // through addEventListener delivers nothing before start is called.
  const { port1, port2 } = new MessageChannel()
  const answer = new Promise((resolve) => {
    port1.addEventListener("message", ({ data }) => resolve(data), { once: true })
    port1.start()
  })
  // The input is spread last, so a test can name another codeSessionId in place of "example".
  const request = { codeSessionId: "example", ...input }
  window.postMessage(tabMessage({ channel, input: request }), location.origin, [port2])
  return answer
}

it("lets the main process steer the panels of a session", async () => {
  const { Example } = gallery.examples.Panel
  await mount(<Example />)
  const panel = { moduleId: "notes", panelId: "notes" }
  const first = (await ask("open", panel)) as { instanceId: string }
  // Opened without focus, the second tab stands behind the first: position 1 and not visible.
  const second = (await ask("open", { ...panel, focus: false })) as { instanceId: string }
  expect(await ask("list", {})).toMatchObject({
    status: "ok",
    view: "layout",
    tabs: [
      { instanceId: first.instanceId, title: "Notes", position: 0, visible: true, focused: true },
      { instanceId: second.instanceId, position: 1, visible: false }
    ]
  })
  // The split gives the second tab a group of its own, hence two tab lists in the document.
  const target = { kind: "split", edge: "bottom" }
  expect(await ask("move", { instanceId: second.instanceId, target })).toEqual({ status: "ok" })
  expect(document.querySelectorAll("[role=tablist]")).toHaveLength(2)
  expect(await ask("close", first)).toEqual({ status: "ok" })
  // A tab that has gone is "not_found", whereas a panel that does not exist is "unavailable"
  // further down.
  expect(await ask("focus", first)).toEqual({ status: "not_found" })
  expect(await ask("setWorkbench", { visible: false })).toEqual({ status: "ok" })
  // The new view may show only after the request was answered, so the list is asked for until it
  // reports it.
  await vi.waitFor(async () =>
    expect(await ask("list", {})).toMatchObject({ view: "primary-only" })
  )
  expect(await ask("open", { ...panel, panelId: "gone" })).toEqual({ status: "unavailable" })
  // A session without a listener, an id that is no string and a channel without a dispatcher all
  // end the same way, because a missing result and a failure both become "unavailable".
  expect(await ask("list", { codeSessionId: "another" })).toEqual({ status: "unavailable" })
  expect(await ask("list", { codeSessionId: 7 })).toEqual({ status: "unavailable" })
  expect(await ask("unknown", {})).toEqual({ status: "unavailable" })
})

const connection = { moduleId: "notes", scope: codeSessionScope("example") }

/** Takes the place of the bridge script. */
function answerConnections(connect: (connectionId: string) => Promise<void>): void {
  const { oskaModuleTransport } = window
  // Puts the former transport back even when the test fails, so the next test does not meet this
  // one.
  onTestFinished(() => void Object.assign(window, { oskaModuleTransport }))
  const own = { connect: (asked: { connectionId: string }) => connect(asked.connectionId) }
  Object.assign(window, { oskaModuleTransport: own })
}

it("takes the port of its own connection, also before the answer", async () => {
  const { port1, port2 } = new MessageChannel()
  answerConnections(async (connectionId) => {
    // This port bears another connection's id and has to be passed over. Were it taken, "hello"
    // would never arrive, as that goes through port1 to port2.
    window.postMessage(portMessage("another"), location.origin, [new MessageChannel().port1])
    window.postMessage(portMessage(connectionId), location.origin, [port2])
    // Holds the answer back for 50 ms so that the messages are delivered first. They are heard
    // only because connectOskaModule listens before it calls the transport.
    await new Promise((resolve) => setTimeout(resolve, 50))
  })
  const port = await connectOskaModule(connection)
  const heard = new Promise((resolve) => port.onMessage(resolve))
  port1.postMessage("hello")
  expect(await heard).toBe("hello")
})

it("fails with what the main process says", async () => {
  answerConnections(async () => {
    // The transport rejects before the wait for a port begins, so its own error reaches the caller
    // and not the one of the timeout.
    throw new Error("There is no such module")
  })
  await expect(connectOskaModule(connection)).rejects.toThrow("There is no such module")
})

it("keeps one client for each module and scope, and connects only when it is needed", async () => {
  const connect = vi.fn(() => Promise.reject(new Error("offline")))
  const diagnostics = vi.fn()
  const { get, closePanel } = makeRuntimes(connect, diagnostics)
  const runtime = get(notesModule, codeSessionScope("a"))
  // Two separate scope objects give the same client, since clients are found by the scope's key
  // and not by object identity.
  expect(get(notesModule, { _tag: "session", codeSessionId: "a" })).toBe(runtime)
  expect(get(notesModule, codeSessionScope("b"))).not.toBe(runtime)
  // Without panels there is no onClose, and then closePanel does not even ask for a client.
  const renderer = { module: notesModule, panels: {} } as never
  const instance = { moduleId: "notes", panelId: "notes", instanceId: "1", scope: connection.scope }
  await closePanel(renderer, instance)
  expect(connect).not.toHaveBeenCalled()
  // The first command is what opens the connection. Its failure rejects the command and is also
  // reported, with the module's id and the scope's key added.
  await expect(runtime.command("notes.clear")).rejects.toThrow("offline")
  expect(diagnostics).toHaveBeenCalledWith(
    expect.objectContaining({ type: "connection.failed", moduleId: "notes", scope: "session:a" })
  )
})

it("keeps the latest listener of a session", async () => {
  const channel = makeTabChannel(
    async (input) => input as { codeSessionId: string },
    (result: string) => result
  )
  const stopFirst = channel.subscribe("a", async () => "first")
  const stopSecond = channel.subscribe("a", async () => "second")
  // The first listener has already been replaced here, so ending its subscription must leave the
  // second one in place.
  stopFirst()
  expect(await channel.dispatch({ codeSessionId: "a" })).toBe("second")
  stopSecond()
  expect(await channel.dispatch({ codeSessionId: "a" })).toEqual({ status: "unavailable" })
})
