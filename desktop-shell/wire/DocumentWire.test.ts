import { expect, it } from "vitest"
import { pack } from "../in-page/codec.ts"
import { ChannelTable } from "./ChannelTable.ts"
import { DocumentWire } from "./DocumentWire.ts"

it.each([
  { name: "no text of ours", packed: "{" },
  { name: "no message", packed: "null" },
  { name: "an unknown kind", packed: pack(["evaluate", "1"]) },
  { name: "a call without arguments", packed: pack(["invoke", 1, "channel"]) },
  { name: "a port without a number", packed: pack(["post", "toString", 1]) }
])("ends the socket that sends $name", ({ packed }) => {
  const heard: unknown[] = []
  const channels = new ChannelTable()
  channels.on("channel", (_event, ...args) => heard.push(args))
  const wire = new DocumentWire(channels, () => expect.unreachable())
  wire.connect({ send: (message) => heard.push(message), end: () => heard.push("ended") })
  wire.receive(packed)
  expect(heard).toEqual(["ended"])
})
