/*
 * Feeds packed messages straight into a `DocumentWire` over a real `ChannelTable`, without a
 * browser: a malformed message ends the socket, while a listener's throw is reported and the next
 * message is still heard.
 */
import { expect, it, vi } from "vitest"
import { pack } from "../in-page/codec.ts"
import type { ChannelEvent } from "../interface/App.ts"
import { ChannelTable } from "./ChannelTable.ts"
import { DocumentWire } from "./DocumentWire.ts"

const fail = () => expect.unreachable()

it.each([
  { name: "no text of ours", packed: "{" },
  { name: "no message", packed: "null" },
  { name: "an unknown kind", packed: pack(["evaluate", "1"]) },
  { name: "a call without arguments", packed: pack(["invoke", 1, "channel"]) },
  { name: "a port without a number", packed: pack(["post", "toString", 1]) }
])("ends the socket that sends $name", ({ packed }) => {
  // Listener calls, sent messages and the end share one list, so "ended" alone shows that nothing
  // else happened.
  const heard: unknown[] = []
  const channels = new ChannelTable()
  channels.on("channel", (_event, ...args) => heard.push(args))
  const wire = new DocumentWire(channels, fail, fail)
  wire.connect({ send: (message) => heard.push(message), end: () => heard.push("ended") })
  wire.receive(packed)
  expect(heard).toEqual(["ended"])
})

it("survives what a message makes its listener throw, and hears the next one", () => {
  const channels = new ChannelTable()
  const names: string[] = []
  channels.on("name", (_event, name) => names.push(String(name)))
  const onFailure = vi.fn()
  const wire = new DocumentWire(channels, () => ({}) as ChannelEvent, onFailure)
  // Neither of the first two messages reaches `names`: `String` cannot convert this object, and
  // spreading 500,000 arguments into the listener call overflows the stack.
  wire.receive(pack(["send", "name", [{ toString: null, valueOf: null }]]))
  wire.receive(pack(["send", "name", Array(500_000).fill(0)]))
  wire.receive(pack(["send", "name", ["a"]]))
  expect(onFailure.mock.calls).toEqual([[expect.any(TypeError)], [expect.any(RangeError)]])
  expect(names).toEqual(["a"])
})
