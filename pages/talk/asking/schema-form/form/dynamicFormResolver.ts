/*
 * Builds the resolver that `DynamicForm` hands to its form. It collects the entries by position,
 * lets `readFormValue` put them in their places, lays the pressed action's answer over them and
 * checks the result against the schema. Errors come back by path in the value and are sorted anew:
 * those at or below a shown field go under its form key, the others are joined into one root
 * message. With a single error left no value is given out.
 */
import { get, type FieldErrors, type Resolver } from "react-hook-form"
import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { getNestedErrorMessages } from "../errors/getNestedErrorMessages.ts"
import { UPLOADING, type FieldEntry } from "../fields/entries.ts"
import { jsonSchemaResolver, type ErrorLocalizer } from "../validation/jsonSchemaResolver.ts"
import { getPressedValue, type FormAction } from "./FormAction.ts"
import { readFormValue, type FormContent, type FormField } from "./formFields.ts"
import type { SchemaEntryError } from "./SchemaField.tsx"

export type EntryProblem = "unreadable" | "too_many_digits" | "still_uploading"

export interface DynamicFormResolverOptions {
  readonly schema: JsonSchema
  readonly content: FormContent
  /**
   * Has to be the same function that named the default entries, or the resolver would read
   * undefined for each field.
   */
  readonly getFormKey: (index: number) => string
  readonly actions: readonly FormAction[]
  readonly errorsLocale: ErrorLocalizer
  readonly translate: (problem: EntryProblem) => string
}

/** Turns the entries of a form into the value that they make, and what is wrong with it into errors of fields. */
export function dynamicFormResolver({
  schema,
  content,
  getFormKey,
  actions,
  errorsLocale,
  translate
}: DynamicFormResolverOptions): Resolver {
  const check = jsonSchemaResolver({ schema, errorsLocale })
  return async (formValues, context, options) => {
    const { fields } = content
    const entries = fields.map((_, index) => formValues[getFormKey(index)] as FieldEntry)
    // The pressed action comes last, so its members replace those of the same name at the top
    // level, whole records included.
    const value = {
      ...readFormValue(content, entries, schema),
      ...getPressedValue(actions, formValues)
    }
    const result = await check(value, context, options)
    const errors: Record<string, SchemaEntryError> = {}
    fields.forEach((field, index) => {
      const formKey = getFormKey(index)
      // A problem of the entry goes before the schema's error, which would speak of a value that
      // is not what the person typed.
      const problem = findEntryProblem(field, entries[index], options.fields[formKey]?.ref)
      const found: unknown = get(result.errors, field.path.join("."))
      if (problem)
        errors[formKey] = {
          type: problem,
          message: (problem === "unreadable" && field.authoredMessage) || translate(problem)
        }
      else if (isRecord(found)) errors[formKey] = toEntryError(found)
    })
    const message = sayOthers(result.errors, fields)
    if (message) errors.root = { type: "others", message }
    // The form takes an empty `errors` as leave to submit, so values and errors are not given out
    // together.
    return Object.keys(errors).length > 0
      ? { values: {}, errors: errors as FieldErrors }
      : { values: value, errors: {} }
  }
}

/** What the widget holds but can't give away, and would be missing without a word. */
function findEntryProblem(
  { spec }: FormField,
  entry: FieldEntry,
  element: Partial<HTMLInputElement> | undefined
): EntryProblem | null {
  if (entry === UPLOADING && spec.type === "file") return "still_uploading"
  // With input that a number field can't parse, the browser reports an empty value, so the schema
  // would see nothing entered. Only the element itself knows better.
  if (element?.validity?.badInput) return "unreadable"
  // Above 2 ** 53 a number can't hold each integer. "9007199254740995" would become
  // 9007199254740996, so it is refused instead of being sent altered. Entries with a point or an
  // exponent, such as "1e20", do not match the pattern below and pass.
  const isRounded =
    spec.type === "number" && typeof entry === "string" && Math.abs(Number(entry)) > 2 ** 53
  return isRounded && /^-?\d+$/.test(entry) ? "too_many_digits" : null
}

/**
 * What remains after `message` and `type` are the errors of members within the value, for instance
 * of single items in a list, keyed by their names.
 */
function toEntryError({ message, type, ...inner }: Readonly<Record<string, unknown>>) {
  return {
    type: typeof type === "string" ? type : "inner",
    message: typeof message === "string" ? message : undefined,
    inner
  }
}

/** What is wrong with values that have no field of their own. */
function sayOthers(errors: object, fields: readonly FormField[]): string {
  const shown = new Set(fields.map(({ path }) => path.join(".")))
  // Each beginning of a path is tried: for `rooms.0.name` that is `rooms`, `rooms.0` and
  // `rooms.0.name`. If one of them has a field, the message already stands there and is left out
  // here.
  const others = getNestedErrorMessages(errors).filter(
    ({ path }) => !path.some((_, index) => shown.has(path.slice(0, index + 1).join(".")))
  )
  // An error of the whole value has an empty path, which the filter drops, so the message then
  // stands without a colon before it.
  return others
    .map(({ path, errorMessage }) => [path.join("."), errorMessage].filter(Boolean).join(": "))
    .join(" ")
}
