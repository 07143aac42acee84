import type { SchemaIssue } from "#shared/helpers/json-schema/index.ts"

/** What a form shows at a field. */
export interface SchemaFieldError {
  readonly message: string
  /** The broken rule. */
  readonly type: string
  /** Messages by rule, where the form asks for all of them. */
  readonly types?: Record<string, string | string[]>
}

/** By dotted path: `address.street`. What is missing stands at its own place, not at its parent's. */
export function parseErrorSchema(
  issues: readonly SchemaIssue[],
  collectsAll: boolean
): Readonly<Record<string, SchemaFieldError>> {
  const errors = new Map<string, SchemaFieldError>()
  for (const { path, missing, keyword: type, message } of issues) {
    const names = missing === undefined ? path : [...path, missing]
    const name = names.join(".")
    const error = errors.get(name) ?? { message, type, ...(collectsAll && { types: {} }) }
    errors.set(name, error)
    if (!error.types) continue
    const known = error.types[type]
    error.types[type] = known === undefined ? message : [known, message].flat()
  }
  return Object.fromEntries(errors)
}
