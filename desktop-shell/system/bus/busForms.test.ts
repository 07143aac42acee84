/*
 * Checks the helpers that work without a running bus: finding a socket in an address, parsing a
 * signature into a tree of types, and using such trees to free values of their variants.
 */
import { expect, it } from "vitest"
import { parseOne, type SignatureNode } from "./parseSignature.ts"
import { plain, plainBody } from "./plain.ts"
import { sessionBusSocket } from "./sessionBusSocket.ts"

it.each([
  ["unix:abstract=/tmp/dbus-x,guid=1", "\0/tmp/dbus-x"],
  ["tcp:host=localhost,port=1;unix:path=/run/user/1/bus", "/run/user/1/bus"],
  ["unix:abstract=a,path=/b", "/b"],
  ["unix:path=/a%3db", "/a=b"],
  ["unix:guid=1;disabled:", undefined]
])("finds the socket of %s", (address, socket) => {
  // A leading null character marks an abstract socket. Entries without a usable socket are passed
  // over, and %3d is decoded to "=".
  expect(sessionBusSocket(address)).toBe(socket)
})

it("refuses an address with a broken escape", () => {
  expect(() => sessionBusSocket("unix:path=/a%zz")).toThrow(URIError)
})

const leaf = (type: string): SignatureNode => ({ type, child: [] })

it.each([
  ["a{sv}", { type: "a", child: [{ type: "{", child: [leaf("s"), leaf("v")] }] }],
  ["(ias)", { type: "(", child: [leaf("i"), { type: "a", child: [leaf("s")] }] }],
  ["(is", undefined],
  ["a", undefined],
  ["", undefined]
])("reads the signature %j", (signature, node) => {
  // Each valid signature here is one complete type, so nothing is left over; a malformed one gives
  // undefined instead of a pair.
  expect(parseOne(signature)).toEqual(node && [node, ""])
})

it.each([
  { form: "a pair, as on the wire", variant: [[leaf("s")], ["x"]] },
  { form: "a pair without a type", variant: [["?"], ["x"]] },
  { form: "a record, as the library has it", variant: { signature: "s", value: "x" } }
])("unwraps a variant: $form", ({ variant }) => {
  const [tree] = parseOne("a{sv}")!
  // "?" is no signature node, so that content is taken as it is.
  expect(plain(tree, [["name", variant]])).toEqual({ name: "x" })
})

it("gives plain values for a whole message, and bytes as they are", () => {
  const body = [
    Buffer.from("key"),
    { ids: { signature: "a(sa{sv})", value: [["one", { on: { signature: "b", value: true } }]] } },
    7
  ]
  // The signature splits into ay, a{sv} and u, one for each value. The inner struct becomes a list
  // and its dictionary a record, while mapping over a Buffer gives a Buffer again.
  expect(plainBody("aya{sv}u", body)).toEqual([
    Buffer.from("key"),
    { ids: [["one", { on: true }]] },
    7
  ])
})
