/*
 * Checks how the resolver turns a schema's issues into the nested errors that the form library
 * reads, and that valid values come out as the schema made them.
 */
import { expect, it } from "vitest"
import { z } from "zod"
import { schemaResolver, type FormSchema } from "./schemaResolver.ts"

const error = (message: string) => ({ type: "validation", message })

// For the list, the issue with `rooms.0.name` creates an array. "Too many." finds that array
// without a message of its own and goes to its `root`; "Too dark." finds the `root` taken and is
// dropped.
it.each([
  {
    when: "two are at one path",
    issues: [
      { path: ["name"], message: "Too short." },
      { path: ["name"], message: "No digits." }
    ],
    errors: { name: error("Too short.") }
  },
  {
    when: "a list is wrong as well as its first item",
    issues: [
      { path: ["rooms", 0, "name"], message: "Too short." },
      { path: ["rooms"], message: "Too many." },
      { path: ["rooms"], message: "Too dark." }
    ],
    errors: {
      rooms: Object.assign([{ name: error("Too short.") }], { root: error("Too many.") })
    }
  },
  {
    when: "segments are records",
    issues: [{ path: [{ key: "rooms" }, { key: 3 }], message: "Too warm." }],
    errors: { rooms: [undefined, undefined, undefined, error("Too warm.")] }
  },
  {
    when: "the values as a whole are wrong",
    issues: [{ message: "Leave one room open." }, { message: "Close the door." }],
    errors: { "": error("Leave one room open.") }
  }
])("turns issues into errors when $when", async ({ issues, errors }) => {
  // A bare object with `validate` is enough of a schema, which lets a case state its issues and
  // their order exactly.
  const schema: FormSchema = { "~standard": { validate: () => ({ issues }) } }
  expect(await validate(schema, {})).toEqual({ values: {}, errors })
})

it("hands on what the schema makes of valid values", async () => {
  const schema = z.object({ limit: z.coerce.number() })
  expect(await validate(schema, { limit: "12" })).toEqual({ values: { limit: 12 }, errors: {} })
})

/**
 * Fills in the context and options that the resolver's type demands. The resolver itself reads
 * only the values.
 */
function validate(schema: FormSchema, values: Readonly<Record<string, unknown>>) {
  const options = { fields: {}, shouldUseNativeValidation: false }
  return schemaResolver(schema as FormSchema<typeof values>)(values, undefined, options)
}
