/*
 * Lets the page's RPC runtime and `serveRpcs` talk to each other over the ports of a fake shell.
 * Before each test, `startNotes` builds a new main process whose handlers answer, fail, break,
 * wait or stream. Tests steer it with `setTitle` and `finishSaving`, cut connections by closing
 * `mainPorts`, and read in `log` what has begun or ended in main. Timeouts are faked, so idle and
 * retry delays pass when a test moves the clock.
 */
import {
  Deferred,
  Effect,
  Layer,
  Logger,
  ManagedRuntime,
  Schema,
  Stream,
  SubscriptionRef
} from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest"
import { toRpcPort } from "#shared/desktop/rpc/index.ts"
import {
  makeRpcRuntime,
  onEvents,
  onValues,
  type RpcDiagnostic
} from "../../../pages/base/rpc/index.ts"
import { appOrigin, fakeShell } from "./fixtures/fakeShell.ts"
import { IpcPorts } from "./IpcPorts.ts"
import { serveRpcs } from "./serveRpcs.ts"
import { Subscription } from "./Subscription.ts"

class NoteMissing extends Schema.TaggedError<NoteMissing>()("NoteMissing", {
  id: Schema.String
}) {}

const id = { id: Schema.String }
class NotesRpcs extends RpcGroup.make(
  Rpc.make("notes.edited", { payload: id, success: Schema.Date, error: NoteMissing }),
  Rpc.make("notes.save"),
  Rpc.make("notes.break"),
  Rpc.make("notes.count", { payload: { to: Schema.Number }, success: Schema.Number, stream: true }),
  Rpc.make("notes.title", { success: Schema.String, stream: true }),
  Rpc.make("notes.changes", { payload: id, error: NoteMissing, stream: true })
) {}

/** A main process that keeps notes, and how to open pages on them. */
async function startNotes() {
  const { app, mainPorts, openPage } = fakeShell()
  const title = Effect.runSync(SubscriptionRef.make("one"))
  // Holds each `notes.save` open until `finishSaving`. Once done it stays done, so a later save
  // would end at once.
  const saving = Deferred.makeUnsafe<void>()
  const log: string[] = []
  const note = (text: string) => Effect.sync(() => void log.push(text))
  // The log tells a save that ran to its end, `save: Success`, from one that was interrupted,
  // `save: Failure`. The title's stream leaves its note when it is let go, whatever the reason.
  const handlers = NotesRpcs.toLayer({
    "notes.edited": ({ id }) =>
      id === "a" ? Effect.succeed(new Date(0)) : Effect.fail(new NoteMissing({ id })),
    "notes.save": () =>
      Effect.andThen(note("saving"), Deferred.await(saving)).pipe(
        Effect.onExit(({ _tag }) => note(`save: ${_tag}`))
      ),
    "notes.break": () => Effect.die(new Error("a bug")),
    "notes.count": ({ to }) => Subscription.events(Stream.range(1, to)),
    "notes.title": () =>
      Subscription.fromValues(
        Stream.ensuring(SubscriptionRef.changes(title), note("title not followed"))
      ),
    "notes.changes": ({ id }) => Stream.fail(new NoteMissing({ id }))
  })
  // The empty list of loggers keeps the defect of `notes.break` out of the test output.
  const main = ManagedRuntime.make(
    serveRpcs(NotesRpcs).pipe(
      Layer.provide([handlers, IpcPorts.layer({ app, origins: [appOrigin] }), Logger.layer([])])
    )
  )
  // Builds the layers now, so that main listens before the first page asks.
  await main.context()

  // Each call opens a page of its own. Its runtime can call `connect` again after a lost or closed
  // port, and gets a new port of the same page.
  const openRuntime = ({ closeWhenIdle = false } = {}) => {
    const page = openPage()
    const diagnostics: RpcDiagnostic[] = []
    const runtime = makeRpcRuntime(NotesRpcs, {
      connect: () => page.connect(),
      closeWhenIdle,
      onDiagnostic: (diagnostic) => diagnostics.push(diagnostic)
    })
    return { runtime, page, diagnostics }
  }
  return {
    main,
    mainPorts,
    log,
    openPage,
    openRuntime,
    setTitle: (text: string) => Effect.runPromise(SubscriptionRef.set(title, text)),
    finishSaving: () => Deferred.doneUnsafe(saving, Effect.void)
  }
}

let notes: Awaited<ReturnType<typeof startNotes>>
beforeEach(async () => {
  // Only these two are faked, so other ways of scheduling stay real. `vi.waitFor` also moves the
  // faked clock while it polls.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  notes = await startNotes()
})
afterEach(async () => {
  // Real timers come back first, so that nothing in the shutdown can wait for a clock that stands
  // still.
  vi.useRealTimers()
  await notes.main.dispose()
})

describe("a command", () => {
  // A declared failure is a value with `ok: false`; the promise rejects only for what the schema
  // doesn't declare. The date arrives as a `Date` again, as the schema decodes it.
  it("gives its value, or the failure that it declares", async () => {
    const { runtime } = notes.openRuntime()
    const edited = await runtime.command("notes.edited", { id: "a" })
    expect(edited).toEqual({ ok: true, value: new Date(0) })
    const missing = await runtime.command("notes.edited", { id: "b" })
    expect(missing).toEqual({ ok: false, error: new NoteMissing({ id: "b" }) })
  })

  it("that breaks, or does not fit its schema, fails alone", async () => {
    const { runtime } = notes.openRuntime()
    // This save stays open while the two others fail on the same port. That it still succeeds
    // shows that neither took the connection down.
    const saved = runtime.command("notes.save")
    await expect(runtime.command("notes.break")).rejects.toThrow("Main did not finish notes.break")
    // `as never` gets the number past the compiler, so that the schema has to refuse it.
    const unfit = runtime.command("notes.edited", { id: 1 } as never)
    await expect(unfit).rejects.toThrow("Expected string")
    notes.finishSaving()
    expect(await saved).toEqual({ ok: true, value: undefined })
  })

  // Commands are forked into the server's scope and outlive their request, whereas streams run
  // inside the request and end with it.
  it("is finished after its page has gone, while what the page followed ends", async () => {
    const { runtime, page } = notes.openRuntime()
    runtime.subscription("notes.title").subscribe(() => {})
    // The page's side rejects once its port is gone, which would otherwise count as an unhandled
    // rejection.
    runtime.command("notes.save").catch(() => {})
    // The page may close only after the save has begun in main, or there would be nothing to
    // finish.
    await vi.waitFor(() => expect(notes.log).toEqual(["saving"]))
    page.close()
    // The save is still held here, so the title's stream has ended without waiting for it.
    await vi.waitFor(() => expect(notes.log).toEqual(["saving", "title not followed"]))
    notes.finishSaving()
    await vi.waitFor(() => expect(notes.log.at(-1)).toBe("save: Success"))
  })

  it("rejects when the port is lost before the answer, and works over the next port", async () => {
    const { runtime } = notes.openRuntime()
    const saved = runtime.command("notes.save")
    await vi.waitFor(() => expect(notes.log).toEqual(["saving"]))
    // Closes main's end of the first port, while the page itself stays open and can ask for
    // another.
    notes.mainPorts[0]!.close()
    await expect(saved).rejects.toThrow("Main cannot be reached")
    expect((await runtime.command("notes.edited", { id: "a" })).ok).toBe(true)
  })
})

it("fails the request that the shell gives back, and no other", async () => {
  const { port1, port2 } = new MessageChannel()
  const shell = toRpcPort(port1)
  // No server runs here: the test holds the other end of the port and answers by hand.
  const runtime = makeRpcRuntime(NotesRpcs, { connect: async () => toRpcPort(port2) })
  const [first, second] = [runtime.command("notes.save"), runtime.command("notes.save")]
  shell.onMessage((message) => {
    // Request ids start at 1. The first message is handed back as undelivered and must fail only
    // its own command; the second closes the port, so its command fails with the other error.
    const isFirst = (message as { readonly id: number }).id === 1
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- ports have none
    if (isFirst) shell.postMessage({ undelivered: message, reason: "too long" })
    else shell.close()
  })
  await expect(first).rejects.toThrow("Main did not get the request: too long")
  await expect(second).rejects.toThrow("Main cannot be reached")
})

describe("a subscription", () => {
  it("brings every event once and in order", async () => {
    const { runtime } = notes.openRuntime()
    const events: number[] = []
    // At most 256 events are under way at once, so 10,000 need at least 40 rounds. A lost
    // acknowledgement would leave the stream standing still.
    onEvents(runtime.subscription("notes.count", { to: 10_000 }), (event) => events.push(event))
    await vi.waitFor(() => expect(events.length).toBe(10_000))
    // The range starts at 1, so place 0 holds 1 and place 9,999 holds 10,000.
    expect(events.every((event, place) => event === place + 1)).toBe(true)
  })

  it("keeps its value while the port is lost, marked as stale", async () => {
    const { runtime } = notes.openRuntime()
    const store = runtime.subscription("notes.title")
    const values: string[] = []
    onValues(store, (value) => values.push(value))
    await store.ready()
    await notes.setTitle("two")
    await vi.waitFor(() => expect(values).toEqual(["one", "two"]))
    notes.mainPorts[0]!.close()
    const stale = { status: "ready", value: "two", stale: true }
    await vi.waitFor(() => expect(store.getSnapshot()).toEqual(stale))
    // Set after the port was lost, so it arrives as the current value that the next subscription
    // begins with.
    await notes.setTitle("three")
    // Lets the delay before the next connection pass.
    await vi.advanceTimersByTimeAsync(500)
    await vi.waitFor(() => expect(values).toEqual(["one", "two", "three"]))
  })

  it("ends in the main process soon after the last listener has left", async () => {
    const { runtime } = notes.openRuntime()
    const store = runtime.subscription("notes.title")
    const [stop, stopOther] = [store.subscribe(() => {}), store.subscribe(() => {})]
    await store.ready()
    stop()
    // One listener is left, so even two seconds end nothing.
    await vi.advanceTimersByTimeAsync(2000)
    stopOther()
    // The last listener leaving doesn't end the stream at once either. Only the second that
    // follows does, so a listener that comes back quickly finds it running.
    expect(notes.log).toEqual([])
    await vi.advanceTimersByTimeAsync(1000)
    await vi.waitFor(() => expect(notes.log).toEqual(["title not followed"]))
  })

  it("fails with the failure that it declares, beside others that go on", async () => {
    const { runtime, diagnostics } = notes.openRuntime()
    const store = runtime.subscriptions("notes.changes", [{ id: "a" }, { id: "b" }])
    await store.ready()
    // The list as a whole is ready although both of its parts have failed: each part carries its
    // own state, in the order of the payloads.
    const value = ["a", "b"].map((id) => ({ status: "failed", error: new NoteMissing({ id }) }))
    expect(store.getSnapshot()).toEqual({ status: "ready", value, stale: false })
    expect(diagnostics.map(({ type }) => type)).toEqual([
      "subscription.failed",
      "subscription.failed"
    ])
  })
})

it("closes an idle port and asks for another one when there is work again", async () => {
  const { runtime } = notes.openRuntime({ closeWhenIdle: true })
  await runtime.command("notes.edited", { id: "a" })
  const closed = vi.fn()
  notes.mainPorts[0]!.addEventListener("close", closed)
  // Five seconds without work are enough for the runtime to close its port.
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(closed).toHaveBeenCalled())
  await runtime.command("notes.edited", { id: "a" })
  // The first port was not used again: one for each spell of work makes two.
  expect(notes.mainPorts.length).toBe(2)
})

it("reports that main gives no port, and recovers once it does", async () => {
  const page = notes.openPage()
  const error = new Error("no port")
  const diagnostics: RpcDiagnostic[] = []
  // Only the first attempt rejects; later ones reach the page.
  const runtime = makeRpcRuntime(NotesRpcs, {
    connect: vi.fn(() => page.connect()).mockRejectedValueOnce(error),
    onDiagnostic: (diagnostic) => diagnostics.push(diagnostic)
  })
  const store = runtime.subscription("notes.title")
  const values: string[] = []
  onValues(store, (value) => values.push(value))
  // `ready` also resolves when the first attempt fails, and the snapshot then holds the error.
  await store.ready()
  expect(store.getSnapshot()).toEqual({ status: "failed", error })
  await vi.advanceTimersByTimeAsync(500)
  await vi.waitFor(() => expect(values).toEqual(["one"]))
  // One failed attempt gives one report, and the recovery adds none.
  expect(diagnostics).toEqual([{ type: "connection.failed", error }])
})

// These are no messages at all, messages with fields missing, or requests with a wrong tag,
// payload or headers. `toString` is a name that plain objects inherit, but no request of the
// group.
it.each([
  null,
  "text",
  {},
  { _tag: "Request" },
  { _tag: "Request", id: 1, tag: "toString", payload: null, headers: [] },
  { _tag: "Request", id: 1, tag: "notes.edited", payload: { id: 1 }, headers: [] },
  { _tag: "Request", id: 1, tag: "notes.edited", payload: { id: "a" }, headers: 5 },
  { _tag: "Interrupt" },
  { _tag: "Ack", requestId: {} }
])("outlives the message %j", async (message) => {
  // The message goes over a bare port of one page and the command over that of another. Main may
  // give up the first port, but must go on serving the second.
  const port = await notes.openPage().connect()
  port.postMessage(message)
  const { runtime } = notes.openRuntime()
  expect((await runtime.command("notes.edited", { id: "a" })).ok).toBe(true)
})
