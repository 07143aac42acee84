/*
 * Builds the resolver of `JsonForm`: it parses the text, fills in what the text does not show and
 * checks the result against the schema. The hidden parts of the default value are picked once when
 * the resolver is made, and each run merges them below the written record and the pressed action
 * above it. Both kinds of failure, syntax and schema, go through `refuse` to the one field `json`.
 */
import type { FieldErrors, FieldValues, Resolver } from "react-hook-form"
import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { segmentMatchesJsonPaths } from "../hidden-fields/segmentMatchesJsonPaths.ts"
import { PATH_JOINER } from "../strategy/createFlattenedSchema.ts"
import { flattenValue, reconstructNestedObject } from "../strategy/flattenValue.ts"
import { jsonSchemaResolver, type ErrorLocalizer } from "../validation/jsonSchemaResolver.ts"
import { getPressedValue, type FormAction } from "./FormAction.ts"

export interface JsonFormResolverOptions {
  readonly schema: JsonSchema
  /**
   * Used for its hidden parts only. The visible ones were in the text, so a member that somebody
   * deleted there does not come back.
   */
  readonly defaultValue: unknown
  readonly hiddenFields: readonly string[]
  readonly actions: readonly FormAction[]
  readonly errorsLocale: ErrorLocalizer
  /** For a text that is no JSON. The line is unknown when it ends too early. */
  readonly translateSyntaxError: (line: number | undefined) => string
}

/** Reads and checks what somebody has written as `json`. */
export function jsonFormResolver({
  schema,
  defaultValue,
  hiddenFields,
  actions,
  errorsLocale,
  translateSyntaxError
}: JsonFormResolverOptions): Resolver {
  const check = jsonSchemaResolver({ schema, errorsLocale })
  const hidden = pickHidden(defaultValue, hiddenFields)
  return async (formValues, context, options) => {
    let written: unknown
    try {
      written = JSON.parse(String(formValues.json))
    } catch (error) {
      const line = /\(line (\d+)/.exec(String(error))?.[1]
      return refuse({ message: translateSyntaxError(line ? Number(line) : undefined) })
    }
    // Later records win, so what was written goes over the hidden values and the action's answer
    // goes over both. JSON that is no record, such as a bare number, has no members to merge and
    // goes to the check as it is.
    const value = isRecord(written)
      ? mergeRecords(mergeRecords(hidden, written), getPressedValue(actions, formValues))
      : written
    const { errors } = await check(value as FieldValues, context, options)
    return Object.keys(errors).length > 0
      ? refuse({ type: "schema", inner: errors })
      : { values: value as FieldValues, errors: {} }
  }
}

/**
 * No values go with an error, and `JsonField` expects either `message` or `inner` in it.
 */
const refuse = (error: object) => ({ values: {}, errors: { json: error } as FieldErrors })

/** The part of a value that is sent back as it came. */
function pickHidden(value: unknown, hiddenFields: readonly string[]) {
  // A default value that is no record has no named members, so nothing in it can be hidden.
  const entries = Object.entries(flattenValue(isRecord(value) ? value : {})).filter(([key]) =>
    segmentMatchesJsonPaths(key.split(PATH_JOINER), hiddenFields)
  )
  const places = entries.map(([key]) => [key, key.split(PATH_JOINER)] as const)
  return reconstructNestedObject(Object.fromEntries(entries), Object.fromEntries(places))
}

type Values = Readonly<Record<string, unknown>>

/**
 * Merges in depth: `{ a: { x: 1 } }` under `{ a: { y: 2 } }` gives `{ a: { x: 1, y: 2 } }`. Where
 * either side is no record, the value of `over` replaces the known one, null included. Neither
 * argument is changed.
 */
function mergeRecords(base: Values, over: Values): Values {
  // Going through a map and `Object.fromEntries` makes each name an ordinary member of the result,
  // even one like `__proto__`, which plain assignment would treat differently.
  const merged = new Map(Object.entries(base))
  for (const [name, value] of Object.entries(over)) {
    const known = merged.get(name)
    merged.set(name, isRecord(known) && isRecord(value) ? mergeRecords(known, value) : value)
  }
  return Object.fromEntries(merged)
}
