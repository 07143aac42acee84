/*
 * Pins which faults a schema finds in a value, in which order and in whose words. The first two
 * tables go through check, which flattens each issue into one string of place and rule, so that
 * expected results stay plain lists. The later cases hold compileJsonSchema against
 * validateJsonSchemaPayload: where the first throws InvalidJsonSchema, the second returns a result
 * with an error type, and it joins all faults into one text.
 */
import { expect, it } from "vitest"
import { compileJsonSchema, InvalidJsonSchema } from "./compileJsonSchema.ts"
import type { JsonSchema } from "./JsonSchema.ts"
import { validateJsonSchemaPayload } from "./validateJsonSchemaPayload.ts"

/**
 * The others are spread last, so a type or properties among them would replace the ones set here.
 */
const anObject = (properties: JsonSchema, others: JsonSchema = {}): JsonSchema => ({
  type: "object",
  properties,
  ...others
})

/** Each issue as its place and the rule, or the words of the schema's author. */
function check(schema: JsonSchema, value: unknown): readonly string[] {
  // A missing property is no part of the issue's path, so its name is added: path rooms, 0 and
  // missing limit give "rooms.0.limit: required". A fault at the root has an empty place, as in ":
  // oneOf".
  return compileJsonSchema(schema)(value).map(
    ({ path, keyword, missing, message, isAuthored }) =>
      `${[...path, ...(missing === undefined ? [] : [missing])].join(".")}: ${isAuthored ? message : keyword}`
  )
}

/**
 * No rule describes limit itself, so any value will do as long as it is there.
 */
const room = anObject({ name: { type: "string", minLength: 3 } }, { required: ["name", "limit"] })

// With oneOf, 3 meets the minimums 1 and 2 but not 9. Two matches are too many, so the oneOf
// itself is reported and none of its alternatives. With anyOf, "a" fails the null alternative by
// its type but the text one only by its length, so the text was meant and minLength is reported.
// The number 4 fails both by type, which leaves anyOf.
it.each<{ when: string; schema: JsonSchema; value: unknown; issues: readonly string[] }>([
  {
    when: "all faults lie deep",
    schema: anObject({ rooms: { items: room } }),
    value: { rooms: [{ name: "a" }, { name: "Attic", limit: 4 }, {}] },
    issues: [
      "rooms.0.limit: required",
      "rooms.0.name: minLength",
      "rooms.2.name: required",
      "rooms.2.limit: required"
    ]
  },
  {
    when: "a name has signs of its own",
    schema: anObject({ "a/b ~#%": { type: "string" } }),
    value: { "a/b ~#%": 1 },
    issues: ["a/b ~#%: type"]
  },
  {
    when: "a text or nothing may stand there",
    schema: anObject({ name: { anyOf: [{ type: "null" }, { type: "string", minLength: 3 }] } }),
    value: { name: "a" },
    issues: ["name: minLength"]
  },
  {
    when: "no alternative was meant",
    schema: anObject({ name: { anyOf: [{ type: "null" }, { type: "string" }] } }),
    value: { name: 4 },
    issues: ["name: anyOf"]
  },
  {
    when: "two alternatives fit that exclude each other",
    schema: { oneOf: [{ minimum: 1 }, { minimum: 2 }, { minimum: 9 }] },
    value: 3,
    issues: [": oneOf"]
  },
  {
    when: "a property is not known",
    schema: anObject({}, { additionalProperties: false }),
    value: { colour: "red" },
    issues: ["colour: false"]
  },
  {
    when: "a condition does not hold",
    schema: { if: { maximum: 5 }, else: { multipleOf: 5 } },
    value: 7,
    issues: [": multipleOf"]
  },
  {
    when: "the schema refers to itself",
    schema: anObject({ inner: { $ref: "#" }, name: { type: "string" } }),
    value: { inner: { inner: { name: 4 } } },
    issues: ["inner.inner.name: type"]
  },
  {
    when: "a date is one, and another field is undefined",
    schema: anObject({ day: { type: "string", format: "date-time" }, name: { type: "string" } }),
    value: { day: new Date(0), name: undefined },
    issues: []
  }
])("finds what is wrong when $when", ({ schema, value, issues }) => {
  expect(check(schema, value)).toEqual(issues)
})

// A message for type says nothing about a missing property, so the last row falls back to the bare
// keyword. The message of name stays its own in each row, whatever the outer schema says.
it.each<{ errorMessage: unknown; issues: readonly string[] }>([
  { errorMessage: "Fill it in", issues: ["limit: Fill it in", "name: Too short"] },
  { errorMessage: { required: "All of it" }, issues: ["limit: All of it", "name: Too short"] },
  {
    errorMessage: { required: { limit: "How warm?" } },
    issues: ["limit: How warm?", "name: Too short"]
  },
  { errorMessage: { _: "Not so" }, issues: ["limit: Not so", "name: Too short"] },
  { errorMessage: { type: "A record" }, issues: ["limit: required", "name: Too short"] }
])("says it in the author's words: $errorMessage", ({ errorMessage, issues }) => {
  const schema = anObject(
    { name: { minLength: 3, errorMessage: { minLength: "Too short" } } },
    { required: ["limit"], errorMessage }
  )
  expect(check(schema, { name: "a" })).toEqual(issues)
})

it.each([
  { type: "text" },
  { pattern: "(" },
  { properties: { name: { minLength: "3" } } },
  { properties: { name: { $ref: "#/$defs/nowhere" } } }
])("refuses the schema %j", (schema) => {
  // No value is passed, so compiling alone must already fail.
  expect(() => compileJsonSchema(schema)).toThrow(InvalidJsonSchema)
  expect(validateJsonSchemaPayload({ schema, input: {} })).toMatchObject({
    errorType: "invalid-schema"
  })
})

it("refuses a schema that only refers to itself, and leaves schemas as they are", () => {
  // Module code is strict, so a write to the frozen schema would throw a TypeError.
  const schema = Object.freeze({ $ref: "#" })
  expect(() => compileJsonSchema(schema)({})).toThrow(InvalidJsonSchema)
})

/**
 * Each call passes the same room object, so the calls after the first reuse its compiled check.
 */
const answer = (input: unknown) => validateJsonSchemaPayload({ schema: room, input })

it("tells where an input is wrong", () => {
  const good = { name: "Attic", limit: 4 }
  expect(answer(good)).toEqual({ isValid: true, value: good })
  expect(answer({ name: "a", limit: 4 })).toMatchObject({
    errorType: "invalid-input",
    details: "/name: String is too short (1 < 3)."
  })
  // The fault is at the root, so no path stands before the message.
  expect(answer("Attic")).toMatchObject({
    details: 'Instance type "string" is invalid. Expected "object".'
  })
})
