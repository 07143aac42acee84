/*
 * Picks limits and the authored error message out of a JSON schema, trusting no keyword to have
 * the right type. A limit that is missing or mistyped, such as a minLength of "3", leaves its key
 * out altogether, so the results can be spread into a field's spec.
 */
import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"

export interface NumberLimits {
  readonly min?: number
  readonly max?: number
}

export function getMaybeNumberMinMax({ minimum, maximum }: JsonSchema): NumberLimits {
  return {
    ...(typeof minimum === "number" && { min: minimum }),
    ...(typeof maximum === "number" && { max: maximum })
  }
}

export interface TextLimits {
  readonly minLength?: number
  readonly maxLength?: number
  readonly pattern?: string
}

export function getMaybeStringProperties(property: JsonSchema): TextLimits {
  const { minLength, maxLength, pattern } = property
  return {
    ...(typeof minLength === "number" && { minLength }),
    ...(typeof maxLength === "number" && { maxLength }),
    ...(typeof pattern === "string" && { pattern })
  }
}

/** What the schema's author says when a value does not fit. */
export function getMaybeAuthoredErrorMessage({ errorMessage }: JsonSchema): string | undefined {
  // The message for the pattern goes before the general one under `_`.
  const message = isRecord(errorMessage) ? (errorMessage.pattern ?? errorMessage._) : errorMessage
  return typeof message === "string" ? message : undefined
}
