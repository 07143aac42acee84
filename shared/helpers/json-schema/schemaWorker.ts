import type { JsonSchema } from "./JsonSchema.ts"
import type { SchemaIssue } from "./SchemaIssue.ts"

/** What the worker is asked, one question after the other. It says "ready" once it can answer. */
export interface SchemaQuestion {
  readonly schema: JsonSchema
  readonly value: unknown
}

export type SchemaAnswer =
  | { readonly issues: readonly SchemaIssue[] }
  /** Why no value can be checked with this schema. */
  | { readonly invalidSchema: string }
