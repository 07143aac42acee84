/*
 * Sends values through pack and unpack and expects equal ones back, then feeds unpack messages
 * written by hand that it has to refuse. The handmade ones are either plain JSON text or the
 * binary form with its length header. The last test covers the sending side, which refuses values
 * that have no meaning elsewhere.
 */
import { expect, it } from "vitest"
import { pack, unpack, type Packed } from "./codec.ts"

const itself: { list: unknown[]; map: Map<string, unknown> } = { list: [], map: new Map() }
itself.list.push(itself)
itself.map.set("me", itself)
/**
 * Used three times below, as a whole, as a part and as a buffer. Each use is written with its own
 * bytes: 8 + 2 + 8 = 18.
 */
const bytes = Uint8Array.of(1, 2, 3, 4, 5, 6, 7, 8)

it.each([
  { name: "plain values", value: { a: [1, "two", true, null], b: { c: -1.5 } } },
  { name: "what JSON has no numbers for", value: [-0, Number.NaN, Infinity, -(2n ** 70n)] },
  { name: "nothing", value: undefined },
  { name: "missing parts", value: { a: undefined, b: [undefined] } },
  {
    name: "collections",
    value: new Map<unknown, unknown>([
      ["a", new Set([1, { b: 2 }])],
      [{}, []]
    ])
  },
  { name: "dates and patterns", value: [new Date(5), /a+/giu] },
  { name: "errors", value: new TypeError("no", { cause: { code: 1 } }) },
  { name: "bytes", value: { whole: bytes, part: bytes.subarray(2, 4), buffer: bytes.buffer } },
  {
    name: "other arrays",
    value: [new Float64Array([1.5]), new BigInt64Array([-1n]), new Int16Array()]
  },
  { name: "a value inside itself", value: itself },
  { name: "keys that mean something to us", value: { $: "map", v: [1], deeper: { $: 1 } } },
  { name: "broken characters", value: "\ud800 \u2028" }
])("carries $name", ({ value }) => {
  expect(unpack(pack(value))).toEqual(value)
})

it("keeps __proto__ a key like any other", () => {
  // JSON.parse makes "__proto__" an own key, which an object literal would not.
  const hostile = JSON.parse(
    '{ "__proto__": { "isAdmin": true }, "a": { "$": "undefined" } }'
  ) as object
  for (const value of [unpack(JSON.stringify(hostile)), unpack(pack(hostile))] as object[]) {
    expect(Object.getPrototypeOf(value)).toBe(Object.prototype)
    expect("isAdmin" in value).toBe(false)
    expect(Object.keys(value)).toContain("__proto__")
  }
})

const nested = (depth: number) => `${"[".repeat(depth)}${"]".repeat(depth)}`
/**
 * Builds the binary form by hand: the length of the JSON in four bytes, the JSON, then the bytes
 * 1, 2 and 3.
 */
const withBytes = (text: string): Packed => {
  const json = Buffer.from(text)
  const length = Buffer.alloc(4)
  length.writeUInt32LE(json.length)
  return new Uint8Array(Buffer.concat([length, json, Buffer.from([1, 2, 3])]))
}
// With three bytes behind the text, [2,2] would end at 4. The shared case claims 2 + 2 bytes, one
// more than there are, though each place by itself lies inside.
it.each([
  { name: "no JSON", packed: "{" },
  { name: "too deep", packed: nested(100_000) },
  { name: "an unknown tag", packed: '{"$":"function"}' },
  { name: "an unknown array", packed: withBytes('{"$":"view","v":[0,1],"type":"constructor"}') },
  { name: "bytes that are not there", packed: withBytes('{"$":"buffer","v":[2,2]}') },
  { name: "a place before the start", packed: withBytes('{"$":"buffer","v":[-4,4]}') },
  {
    name: "bytes that two values share",
    packed: withBytes('[{"$":"buffer","v":[0,2]},{"$":"buffer","v":[1,2]}]')
  },
  { name: "an object that is not around it", packed: '{"a":{"$":"ancestor","v":7}}' },
  { name: "a text longer than the message", packed: new Uint8Array([255, 255, 255, 255, 1]) },
  { name: "no message at all", packed: new Uint8Array() }
])("refuses $name", ({ packed }) => {
  expect(() => unpack(packed)).toThrow()
})

it("refuses to send what only its own side can use", () => {
  // The first two fail by their typeof, the others by their type name.
  for (const value of [() => {}, Symbol("a"), Promise.resolve(), new WeakMap()]) {
    expect(() => pack({ value })).toThrow(/cannot be sent/)
  }
})
