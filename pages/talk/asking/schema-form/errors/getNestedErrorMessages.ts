import { isObject } from "#shared/records/tool-calls/index.ts"

export interface NestedErrorMessage {
  /** The names from the field to what is wrong within it. */
  readonly path: readonly string[]
  readonly errorMessage: string
}

/** All messages of a form's errors, however deep. */
export function getNestedErrorMessages(
  errors: object,
  basePath: readonly string[] = []
): readonly NestedErrorMessage[] {
  return Object.entries(errors).flatMap(([key, value]: [string, unknown]) => {
    if (key === "message" && typeof value === "string") {
      return [{ path: basePath, errorMessage: value }]
    }
    return isObject(value) ? getNestedErrorMessages(value, [...basePath, key]) : []
  })
}
