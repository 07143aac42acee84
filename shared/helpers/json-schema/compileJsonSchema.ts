import { dereference, validate, type Schema } from "@cfworker/json-schema"
import { messageOf } from "../values/messageOf.ts"
import { findSchemaProblem } from "./findSchemaProblem.ts"
import type { JsonSchema } from "./JsonSchema.ts"
import { readIssues } from "./readIssues.ts"
import type { SchemaIssue } from "./SchemaIssue.ts"

export type JsonSchemaCheck = (value: unknown) => readonly SchemaIssue[]

/** No value can be checked with this schema. */
export class InvalidJsonSchema extends Error {}

/**
 * Checks values against a schema from outside, without ever running code that was made from it. Yet a
 * pattern in it can take forever: where somebody waits, check in a worker that can be ended.
 */
export function compileJsonSchema(schema: JsonSchema | boolean): JsonSchemaCheck {
  // The validator writes into the schema. Links to tools mean nothing to it, and their names may clash.
  const own: Schema = JSON.parse(
    JSON.stringify(schema, (key, value: unknown) => (key === "$metadata" ? undefined : value))
  )
  const problem = findSchemaProblem(own)
  if (problem) throw new InvalidJsonSchema(problem)
  const lookup = asInvalidSchema(() => dereference(own))
  for (const { $ref, __absolute_ref__: reference } of Object.values(lookup) as Schema[]) {
    if (reference && lookup[reference] === undefined) {
      throw new InvalidJsonSchema(`Could not resolve ref: ${$ref}`)
    }
  }
  return (value) => {
    // Dates become texts, and what is undefined is left out, as on the way to the service.
    const json: unknown = JSON.parse(JSON.stringify(value ?? null))
    const { errors } = asInvalidSchema(() => validate(json, own, "2020-12", lookup, false))
    return readIssues(errors, own, lookup)
  }
}

/** A schema that refers to itself without end only shows when a value is checked. */
function asInvalidSchema<Result>(run: () => Result): Result {
  try {
    return run()
  } catch (cause) {
    throw new InvalidJsonSchema(messageOf(cause), { cause })
  }
}
