/*
 * Decides from the JSON schema of one property which widget can edit it, and gathers what that
 * widget needs. The schema is first rid of null alternatives and single wrappers, then tested for
 * a file, for a set of options, and for keywords that no widget can express; only what is left
 * goes by its type. Whatever finds no match becomes "unsupported" instead of throwing, and callers
 * can ask for that with isSupportedFieldSpec.
 */
import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { isFileWithMetadataField } from "../strategy/isFileWithMetadataField.ts"
import {
  getMaybeNumberMinMax,
  getMaybeStringProperties,
  type NumberLimits,
  type TextLimits
} from "./constraints.ts"

/** What a field is: which widget it has, and how that reads what somebody enters. */
export type FieldSpec =
  | TextSpec
  | NumberSpec
  | DateSpec
  | ChoiceSpec
  | ListSpec
  | { readonly type: "boolean" }
  | { readonly type: "choices"; readonly options: readonly FieldOption[] }
  | { readonly type: "file" }
  | { readonly type: "unsupported" }

export interface TextSpec extends TextLimits {
  readonly type: "text"
  /** Such as "email". Without one, the text may have several lines. */
  readonly format?: string
}

export interface NumberSpec extends NumberLimits {
  readonly type: "number"
  readonly format: "integer" | "number"
}

export interface DateSpec {
  readonly type: "date"
  /**
   * Only "date-time" is converted between local time and UTC in the entries; the other two keep
   * the text as it was entered.
   */
  readonly level: "date" | "date-time" | "local-date-time"
}

export interface ChoiceSpec {
  readonly type: "choice"
  readonly options: readonly FieldOption[]
}

/** One text or number on each line. */
export interface ListSpec {
  readonly type: "list"
  readonly item: TextSpec | NumberSpec
}

export interface FieldOption {
  /**
   * Can be any JSON value, even an object or null. Widgets therefore hold the place of an option,
   * not its value.
   */
  readonly value: unknown
  readonly label: string
}

const unsupported: FieldSpec = { type: "unsupported" }

export const isSupportedFieldSpec = (spec: FieldSpec): boolean => spec.type !== "unsupported"

export function getFieldSpec(property: JsonSchema): FieldSpec {
  const schema = simplify(property)
  if (isFileWithMetadataField(schema)) return { type: "file" }
  const options = getOptions(schema)
  // An empty list of options is not the same as null: the schema allows no value at all, so there
  // is nothing to choose from.
  if (options) return options.length > 0 ? { type: "choice", options } : unsupported
  // Has to come after getOptions: a oneOf made of const alternatives is a choice, and would be
  // turned away here.
  if (complications.some((keyword) => keyword in schema)) return unsupported
  switch (schema.type) {
    case "string":
      return getTextSpec(schema)
    case "integer":
    case "number":
      return { type: "number", format: schema.type, ...getMaybeNumberMinMax(schema) }
    case "boolean":
      return { type: "boolean" }
    case "array":
      return isRecord(schema.items) ? getListSpec(schema.items) : unsupported
    default:
      return unsupported
  }
}

/** No single widget can say them. */
const complications = [
  "$ref",
  "allOf",
  "anyOf",
  "dependentSchemas",
  "else",
  "if",
  "not",
  "oneOf",
  "then"
]

/** Without the ways in which a schema says that a value may be null, or takes over another one. */
export function simplify(property: JsonSchema): JsonSchema {
  const { type, allOf, anyOf, oneOf, ...others } = property
  // `["string", "null"]` becomes "string". `["string", "integer"]` stays a list, which matches no
  // case in getFieldSpec.
  if (Array.isArray(type)) {
    const kinds = type.filter((kind) => kind !== "null")
    return kinds.length === 1 ? { ...property, type: kinds[0] } : property
  }
  for (const alternatives of [allOf, anyOf, oneOf]) {
    if (!Array.isArray(alternatives)) continue
    const real = alternatives.filter((one) => !isRecord(one) || one.type !== "null")
    // What stands beside the wrapper wins over what is within it, as it is spread last. A title
    // "Size" next to an anyOf of `{ type: "string", title: "S" }` and null gives a string titled
    // "Size". The call repeats for wrappers within wrappers.
    if (real.length === 1 && isRecord(real[0])) return simplify({ ...real[0], ...others })
  }
  return property
}

/** Some alternatives carry a name each: `{ "const": "s", "title": "Small" }`. */
function getOptions(schema: JsonSchema): readonly FieldOption[] | null {
  if (Array.isArray(schema.enum)) return schema.enum.map((value) => toOption(value))
  if ("const" in schema) return [toOption(schema.const, schema.title)]
  const alternatives = schema.oneOf ?? schema.anyOf
  if (!Array.isArray(alternatives)) return null
  const options = alternatives.map((one) =>
    isRecord(one) && "const" in one ? toOption(one.const, one.title) : null
  )
  // One alternative without a const is enough to make this null, so that no part of the schema is
  // silently dropped from the list.
  return options.every((option) => option !== null) ? options : null
}

/**
 * A title comes first, then the text itself, then JSON: the number 3 is labelled "3".
 */
const toOption = (value: unknown, title?: unknown): FieldOption => ({
  value,
  label:
    typeof title === "string" ? title : typeof value === "string" ? value : JSON.stringify(value)
})

function getTextSpec(schema: JsonSchema): FieldSpec {
  const { format } = schema
  if (format === "date" || format === "date-time" || format === "local-date-time") {
    return { type: "date", level: format }
  }
  return {
    type: "text",
    ...(typeof format === "string" && { format }),
    ...getMaybeStringProperties(schema)
  }
}

function getListSpec(items: JsonSchema): FieldSpec {
  // Items go through the same steps as a field, so an enum within them makes the array a set of
  // checkboxes. Dates, booleans, files and further arrays can't be items.
  const item = getFieldSpec(items)
  if (item.type === "choice") return { type: "choices", options: item.options }
  return item.type === "text" || item.type === "number" ? { type: "list", item } : unsupported
}
