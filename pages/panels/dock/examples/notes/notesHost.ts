/*
 * Answers the calls of the notes module from one map of note id to text, held in a ref for the
 * whole page and copied to localStorage. `hostNotes` puts a transport on the window; a connect
 * then opens a channel, runs an RPC server on one port and posts the other to the page. Writes
 * change the ref, and the ref feeds the open text streams, so connections see each other's
 * changes.
 */
import { Effect, Layer, Queue, Stream, SubscriptionRef } from "effect"
import { RpcSerialization, RpcServer } from "effect/rpc"
import {
  portMessage,
  type OskaModuleConnection,
  type OskaModuleTransport
} from "#shared/desktop/modules/index.ts"
import { toRpcPort, type RpcPort } from "#shared/desktop/rpc/index.ts"
import { notesModule } from "./notesModule.ts"

/**
 * The host of the notes, in the page itself: the gallery and page tests have no main process. It keeps
 * the notes as a main process would, also when the page reloads.
 */
export function hostNotes(): void {
  const transport: OskaModuleTransport = { connect }
  Object.assign(window, { oskaModuleTransport: transport })
}

async function connect({ connectionId, moduleId }: OskaModuleConnection): Promise<void> {
  if (moduleId !== notesModule.id) throw new Error(`There is no module ${moduleId}`)
  const { port1, port2 } = new MessageChannel()
  Effect.runFork(serve(toRpcPort(port1)))
  window.postMessage(portMessage(connectionId), location.origin, [port2])
}

const storageKey = "example-notes"
const notes = Effect.runSync(
  SubscriptionRef.make(
    JSON.parse(localStorage.getItem(storageKey) ?? "{}") as Readonly<Record<string, string>>
  )
)

/**
 * Stores the map that the update gave back, as a whole, so what is stored includes the changes
 * made before this one.
 */
const changeNotes = (change: (notes: Readonly<Record<string, string>>) => typeof notes) =>
  SubscriptionRef.updateAndGet(notes, change).pipe(
    Effect.map((notes) => localStorage.setItem(storageKey, JSON.stringify(notes)))
  )

/**
 * A text stream starts with the present text, "" for an unknown note, and drops repeats: a write
 * to note "a" sends nothing to a reader of note "b". Closing removes an entry only if trimming
 * leaves nothing, so "  " goes and " x " stays.
 */
const handlers = notesModule.rpc.toLayer({
  "notes.text": ({ noteId }) =>
    Stream.toQueue(
      Stream.changes(Stream.map(SubscriptionRef.changes(notes), (notes) => notes[noteId] ?? "")),
      { capacity: 16 }
    ),
  "notes.write": ({ noteId, text }) => changeNotes((notes) => ({ ...notes, [noteId]: text })),
  "notes.close": ({ noteId }) =>
    changeNotes((notes) =>
      Object.fromEntries(Object.entries(notes).filter(([id, text]) => id !== noteId || text.trim()))
    ),
  "notes.clear": () => changeNotes(() => ({}))
})

/** Ends with the port. */
const serve = (port: RpcPort) =>
  Effect.scoped(
    RpcServer.make(notesModule.rpc, { disableTracing: true }).pipe(
      Effect.provide(Layer.mergeAll(handlers, Layer.effect(RpcServer.Protocol, protocolOf(port))))
    )
  )

/**
 * A port has a single client, which carries the number 0 in messages, in disconnects and in the
 * set of client ids; these have to agree.
 */
const protocolOf = (port: RpcPort) =>
  RpcServer.Protocol.make(
    Effect.fnUntraced(function* (receive) {
      // The port calls back outside of Effect, so the context is taken here to run `receive` with
      // its services.
      const run = Effect.runForkWith(yield* Effect.context())
      const disconnects = yield* Queue.unbounded<number>()
      port.onMessage((message) => run(receive(0, message as never)))
      port.onClose(() => Queue.offerUnsafe(disconnects, 0))
      return {
        disconnects,
        send: (_client, response) => Effect.sync(() => port.postMessage(response)),
        end: () => Effect.void,
        clientIds: Effect.succeed(new Set([0])),
        initialMessage: Effect.succeedNone,
        supportsAck: true,
        supportsTransferables: false,
        supportsSpanPropagation: false,
        supportsNotifications: false,
        codecFor: RpcSerialization.json.codecFor
      }
    })
  )
