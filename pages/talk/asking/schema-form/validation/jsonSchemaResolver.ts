import type { FieldErrors, Resolver } from "react-hook-form"
import {
  InvalidJsonSchema,
  type JsonSchema,
  type SchemaIssue
} from "#shared/helpers/json-schema/index.ts"
import { reconstructNestedObject } from "../strategy/flattenValue.ts"
import { checkInWorker } from "./checkInWorker.ts"
import { parseErrorSchema } from "./parseErrorSchema.ts"

/** Says in somebody's language what is wrong. */
export type ErrorLocalizer = (issue: SchemaIssue) => string

export interface JsonSchemaResolverOptions {
  readonly schema: JsonSchema
  /** Without it, messages are those of the validator. What the schema's author wrote stays anyway. */
  readonly errorsLocale?: ErrorLocalizer
}

/**
 * Lets a form check its values against a schema from outside. Rejects with `InvalidJsonSchema` when the
 * schema itself is wrong. What can't be checked in time passes: the service checks it again.
 */
export function jsonSchemaResolver({ schema, errorsLocale }: JsonSchemaResolverOptions): Resolver {
  return async (values, _context, { shouldUseNativeValidation, criteriaMode, fields }) => {
    // As it goes to the service: dates are texts, and nothing is undefined.
    const json: unknown = JSON.parse(JSON.stringify(values))
    const answer = await checkInWorker({ schema, value: json })
    if (answer && "invalidSchema" in answer) throw new InvalidJsonSchema(answer.invalidSchema)
    const issues = (answer?.issues ?? []).map((issue) =>
      errorsLocale && !issue.isAuthored
        ? Object.assign(issue, { message: errorsLocale(issue) })
        : issue
    )
    const errors = parseErrorSchema(issues, !shouldUseNativeValidation && criteriaMode === "all")
    if (shouldUseNativeValidation) {
      for (const [name, field] of Object.entries(fields)) {
        const element = field?.ref as Partial<HTMLInputElement> | undefined
        element?.setCustomValidity?.(errors[name]?.message ?? "")
        element?.reportValidity?.()
      }
    }
    if (issues.length === 0) return { values, errors: {} }
    const mapping = Object.fromEntries(Object.keys(errors).map((name) => [name, name.split(".")]))
    return { values: {}, errors: reconstructNestedObject(errors, mapping) as FieldErrors }
  }
}
