/*
 * Checks an input against a schema and returns the outcome as a value, so that callers need not
 * catch anything. Compiled checks are kept per schema object.
 */
import { compileJsonSchema, type JsonSchemaCheck } from "./compileJsonSchema.ts"
import type { JsonSchema } from "./JsonSchema.ts"

export type JsonSchemaPayloadResult =
  | { readonly isValid: true; readonly value: unknown }
  | {
      readonly isValid: false
      readonly errorType: "invalid-schema" | "invalid-input"
      /** For developers and models. */
      readonly details: string
    }

/**
 * Found by identity: an equal copy is compiled anew, and a schema changed after its first use
 * keeps its old check.
 */
const checks = new WeakMap<object, JsonSchemaCheck>()

/** Checks what a tool gets or gives. A pattern in a schema from outside can take forever. */
export function validateJsonSchemaPayload({
  schema,
  input
}: {
  readonly schema: JsonSchema
  readonly input: unknown
}): JsonSchemaPayloadResult {
  try {
    const check = checks.get(schema) ?? compileJsonSchema(schema)
    checks.set(schema, check)
    // Inside the try because a check can throw too, as for a schema that only refers to itself.
    const issues = check(input)
    if (issues.length === 0) return { isValid: true, value: input }
    const details = issues
      .map(({ path, message }) => (path.length > 0 ? `/${path.join("/")}: ${message}` : message))
      .join(", ")
    return { isValid: false, errorType: "invalid-input", details }
  } catch (error) {
    const details = (error instanceof Error && error.message) || "Unknown error"
    return { isValid: false, errorType: "invalid-schema", details }
  }
}
