/*
 * Checks the form's logic without rendering it: which form a schema gets, how references are
 * resolved, how values are flattened and rebuilt, which fields are hidden, and how issues and
 * entries are translated. The last two tests run the whole chain, from schema to strategy to
 * content and back to a value, and pass the untouched initial entries on as if somebody had sent
 * the form at once. They narrow the strategy to `dynamic` first, because the JSON editor has no
 * flat schema or mapping.
 */
import { expect, it } from "vitest"
import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { openDay, openDayAnswer } from "./examples/schemas.ts"
import { toValue } from "./fields/entries.ts"
import { getFormContent, readFormValue } from "./form/formFields.ts"
import { parsePointer, removeMatchingFields } from "./hidden-fields/removeMatchingFields.ts"
import { segmentMatchesJsonPaths } from "./hidden-fields/segmentMatchesJsonPaths.ts"
import { createFlattenedSchema, PATH_JOINER } from "./strategy/createFlattenedSchema.ts"
import { flattenValue, reconstructNestedObject } from "./strategy/flattenValue.ts"
import { resolveFormStrategy } from "./strategy/resolveFormStrategy.ts"
import { resolveAllSchemaRefs } from "./strategy/resolveSchemaRefs.ts"
import { parseErrorSchema } from "./validation/parseErrorSchema.ts"

const text = { type: "string" }
/**
 * `others` is spread last, so it can add `required`, `oneOf` or `$defs` beside the properties, and
 * would also replace `type`.
 */
const aRecord = (properties: JsonSchema, others: JsonSchema = {}) => ({
  type: "object",
  properties,
  ...others
})

// The last schema has to come from `JSON.parse`: in an object literal, `"__proto__": {…}` sets the
// prototype and makes no property, so the mapping would hold no reserved name to refuse.
it.each<{ when: string; schema: JsonSchema; editable: string; readOnly: string }>([
  { when: "all is simple", schema: openDay, editable: "dynamic", readOnly: "dynamic" },
  {
    when: "there are alternatives at the top",
    schema: aRecord({ name: text }, { oneOf: [{}] }),
    editable: "json-editor",
    readOnly: "dynamic"
  },
  {
    when: "there are alternatives within",
    schema: aRecord({ place: aRecord({ name: text }, { oneOf: [{}] }) }),
    editable: "json-editor",
    readOnly: "json-editor"
  },
  {
    when: "a value or nothing may stand there",
    schema: aRecord({
      name: { anyOf: [text, { type: "null" }] },
      age: { type: ["integer", "null"] }
    }),
    editable: "dynamic",
    readOnly: "dynamic"
  },
  {
    when: "a definition uses itself",
    schema: aRecord(
      { tree: { $ref: "#/$defs/tree" } },
      { $defs: { tree: aRecord({ inner: { $ref: "#/$defs/tree" } }) } }
    ),
    editable: "json-editor",
    readOnly: "json-editor"
  },
  {
    when: "a name means something to every object",
    schema: JSON.parse(
      '{"properties":{"__proto__":{"properties":{"isAdmin":{"type":"boolean"}}}}}'
    ),
    editable: "json-editor",
    readOnly: "json-editor"
  }
])("chooses a form when $when", ({ schema, editable, readOnly }) => {
  // Only the editable call looks at the top level for alternatives. Reading skips that check, so a
  // `oneOf` beside plain properties still gives fields. Inside `place` it keeps the record from
  // being flattened, and the one field left in its stead is not supported in either mode.
  expect(resolveFormStrategy(schema, false).type).toBe(editable)
  expect(resolveFormStrategy(schema, true).type).toBe(readOnly)
})

it("resolves references, and lets what stands beside them win", () => {
  // `name` leads to `text`, so the chain ends at the title "Text", which the "Name" beside the
  // first reference then replaces. Using the same reference in two items is no circle, since each
  // branch carries its own set of references seen.
  const definitions = { name: { $ref: "#/$defs/text" }, text: { type: "string", title: "Text" } }
  const name = { $ref: "#/$defs/name", title: "Name" }
  expect(resolveAllSchemaRefs({ items: [name, name] }, definitions)).toEqual({
    items: [
      { type: "string", title: "Name" },
      { type: "string", title: "Name" }
    ]
  })
  // The second visit to `tree` happens inside its own `items`, where the reference is already in
  // the set.
  const loop = { tree: { items: { $ref: "#/$defs/tree" } } }
  const resolve = ($ref: string) => () => resolveAllSchemaRefs({ $ref }, loop)
  expect(resolve("#/$defs/tree")).toThrow("Circular reference detected: #/$defs/tree")
  // `toString` is inherited by every plain object. Only own definitions count, so it must fail
  // like any unknown name.
  expect(resolve("#/$defs/toString")).toThrow("Could not resolve ref: #/$defs/toString")
})

const double = (name: string) => ({
  items: [{ $ref: `#/$defs/${name}` }, { $ref: `#/$defs/${name}` }]
})

// Nothing here is circular, so the set of references seen can't stop it. Each of the 60
// definitions uses the next one twice, which would give 2^60 copies of `d60`. The budget of 2000
// parts is shared by all branches and runs out first.
it("gives up on definitions that grow without bounds", () => {
  const $defs = Object.fromEntries(
    Array.from({ length: 60 }, (_, index) => [`d${index}`, double(`d${index + 1}`)])
  )
  const schema = aRecord({ name: { $ref: "#/$defs/d0" } }, { $defs: { ...$defs, d60: text } })
  // The error is caught and the schema comes back as it was. `name` is then still a bare
  // reference, which no field supports.
  expect(resolveFormStrategy(schema, false)).toEqual({
    type: "json-editor",
    resolvedSchema: schema
  })
})

it("lays fields side by side and puts their values back", () => {
  const schema = aRecord(
    { a: aRecord({ b: text, c: text }, { required: ["b"] }), d: text },
    { required: ["a"] }
  )
  // No property counts as atomic, so `a` is always split into its parts.
  const { flatSchema, mapping } = createFlattenedSchema(schema, {
    atomicPropertyPredicate: () => false
  })
  const b = `a${PATH_JOINER}b`
  const c = `a${PATH_JOINER}c`
  // A flat field is required only if every record above it is, too: `b` is, through `a`, while `c`
  // is missing from the list of `a` and `d` from the one at the top.
  expect(flatSchema).toEqual({
    type: "object",
    properties: { [b]: text, [c]: text, d: text },
    required: [b]
  })
  expect(flattenValue({ a: { b: 1, c: [2] } })).toEqual({ [b]: 1, [c]: [2] })
  // `e` has no mapping and keeps its own key at the top. `d` is mapped but has no value, so it is
  // left out.
  expect(reconstructNestedObject({ [b]: 1, [c]: [2], e: 3 }, mapping)).toEqual({
    e: 3,
    a: { b: 1, c: [2] }
  })
})

it("never writes into what all objects share", () => {
  const value = reconstructNestedObject(
    { 1: "yes", 2: "yes" },
    { 1: ["__proto__", "isAdmin"], 2: ["constructor", "isAdmin"] }
  )
  // A plain walk along the names would reach `Object.prototype` by the first path and `Object`
  // itself by the second. Both must stay as they were.
  expect(({} as Record<string, unknown>).isAdmin).toBeUndefined()
  expect((Object as unknown as Record<string, unknown>).isAdmin).toBeUndefined()
  // Compared as text, since a literal with `__proto__` would set a prototype instead of the
  // expected property.
  expect(JSON.stringify(value)).toBe(
    '{"__proto__":{"isAdmin":"yes"},"constructor":{"isAdmin":"yes"}}'
  )
})

// `$.a` hides `a.b` as well, because the record it selects contains the field. An empty path is
// not hidden even by `$`.
it.each([
  { path: ["a"], jsonPaths: ["$.a"], isHidden: true },
  { path: ["a", "b"], jsonPaths: ["$.a"], isHidden: true },
  { path: ["b"], jsonPaths: ["$.a"], isHidden: false },
  { path: ["a", "b c"], jsonPaths: ["$['a']['b c']"], isHidden: true },
  { path: ["a", "b", "c"], jsonPaths: ["$..c"], isHidden: true },
  { path: ["a", "b"], jsonPaths: ["$.*.b"], isHidden: true },
  { path: ["a"], jsonPaths: ["$.a[?(@.b)]", "nonsense"], isHidden: false },
  { path: [], jsonPaths: ["$"], isHidden: false }
])("hides $path by $jsonPaths: $isHidden", ({ path, jsonPaths, isHidden }) => {
  expect(segmentMatchesJsonPaths(path, jsonPaths)).toBe(isHidden)
})

it("shows a value without its hidden fields", () => {
  const value = { a: [{ b: 1, c: 2 }, { b: 3 }], "it's": 4, d: 5 }
  // All paths are evaluated on the untouched value before anything is removed, so `$.a[1]` still
  // means the second item. The last path can't be read and must not keep the others from working.
  expect(removeMatchingFields(value, ["$.a[*].b", "$['it\\'s']", "$.a[1]", "$.a["])).toEqual({
    a: [{ c: 2 }],
    d: 5
  })
  // The index comes back as a number, which keeps item 0 apart from a member named "0".
  expect(parsePointer("$['a'][0]['b']")).toEqual(["a", 0, "b"])
})

it("names the first fault of a field, and all of them where somebody asks", () => {
  const issue = { path: ["a"], missing: undefined, expected: 0, isAuthored: false }
  const issues = [
    { ...issue, keyword: "minLength", message: "short" },
    { ...issue, keyword: "pattern", message: "odd" },
    { ...issue, keyword: "pattern", message: "odder" },
    { ...issue, keyword: "required", message: "missing", missing: "b" }
  ]
  // Three issues share the path `a`, and the first sets message and type. The missing `b` gets an
  // entry of its own.
  expect(parseErrorSchema(issues, false)).toEqual({
    a: { message: "short", type: "minLength" },
    "a.b": { message: "missing", type: "required" }
  })
  // One message for a rule stays a string; a second one turns it into a list.
  expect(parseErrorSchema(issues, true).a?.types).toEqual({
    minLength: "short",
    pattern: ["odd", "odder"]
  })
})

it("sends moments in UTC, days as days, and nothing for what is empty", () => {
  const entry = "2026-05-16T08:30"
  // An entry without an offset is read as local time, so the expected text is computed the same
  // way and holds in every time zone.
  expect(toValue({ type: "date", level: "date-time" }, entry)).toBe(new Date(entry).toISOString())
  expect(toValue({ type: "date", level: "local-date-time" }, entry)).toBe(entry)
  expect(toValue({ type: "date", level: "date" }, "2026-05-16")).toBe("2026-05-16")
  expect(toValue({ type: "date", level: "date" }, "")).toBeUndefined()
})

it("sends back to the letter what nobody has changed, also what nobody sees", () => {
  const strategy = resolveFormStrategy(openDay, false)
  if (strategy.type !== "dynamic") throw new Error("No fields")
  // A `Date` keeps milliseconds and `toISOString` writes UTC, so encoding `doors_open` anew would
  // lose its last digits and its offset.
  const value = {
    ...openDayAnswer,
    doors_open: "2026-05-16T08:30:00.123456+02:00",
    unknown: { kept: [{ here: 1 }] }
  }
  const content = getFormContent(strategy, value, ["$.contact"])
  const entries = content.fields.map(({ initialEntry }) => initialEntry)
  expect(readFormValue(content, entries, openDay)).toEqual(value)
})

it("says with an empty list or null that nothing is there, and leaves out what is missing", () => {
  const list = { type: "array", items: text }
  const schema = aRecord(
    {
      names: list,
      others: list,
      note: { type: ["string", "null"] },
      isOpen: { type: "boolean" },
      file: aRecord({ file: text, metadata: aRecord({}) }),
      place: aRecord({ town: text }, { required: ["town"] })
    },
    { required: ["names", "note", "isOpen", "file", "place"] }
  )
  const strategy = resolveFormStrategy(schema, false)
  if (strategy.type !== "dynamic") throw new Error("No fields")
  const content = getFormContent(strategy, undefined, [])
  const entries = content.fields.map(({ initialEntry }) => initialEntry)
  // `names` and `others` are both empty, but only the required one is sent as a list. `file` is
  // left out although it is required, and `place` is sent without its required `town`.
  expect(readFormValue(content, entries, schema)).toEqual({
    names: [],
    note: null,
    isOpen: false,
    place: {}
  })
})
