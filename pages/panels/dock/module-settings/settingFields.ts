/*
 * Reads a JSON Schema object and describes each property as a field with the control that can edit
 * it. `fieldsOf` and `controlFor` call each other, so nested objects become groups of any depth.
 * References have to be resolved beforehand, as a `$ref` is not followed here. Values of an
 * unexpected shape are passed over or become null; nothing throws.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** One setting of a module, as its schema describes it. Texts are keys of the module's texts. */
export interface SettingField {
  readonly key: string
  readonly title: string | null
  readonly description: string | null
  readonly optional: boolean
  /** Null for what no control can edit; it is not shown. */
  readonly control: SettingControl | null
}

/**
 * The limits of a number are inclusive, and infinite where the schema sets none.
 */
export type SettingControl =
  | { readonly type: "switch" }
  | { readonly type: "text" }
  | {
      readonly type: "number"
      readonly isWhole: boolean
      readonly min: number
      readonly max: number
    }
  | { readonly type: "select"; readonly options: readonly SelectOption[] }
  | { readonly type: "group"; readonly fields: readonly SettingField[] }

export interface SelectOption {
  readonly value: string
  readonly title: string | null
}

/** The fields of a JSON Schema document without references, in its order. */
export function fieldsOf({ properties, required }: Readonly<Record<string, unknown>>) {
  if (!isRecord(properties)) return []
  // Without a proper list every field counts as optional.
  const requiredKeys: readonly unknown[] = Array.isArray(required) ? required : []
  return Object.entries(properties).flatMap(([key, property]): readonly SettingField[] => {
    // A property may be just `true` in JSON Schema. It gets no field at all, unlike a record of an
    // unknown type, whose field has a null control.
    if (!isRecord(property)) return []
    const { title, description } = property
    return [
      {
        key,
        title: textOrNull(title),
        description: textOrNull(description),
        optional: !requiredKeys.includes(key),
        control: controlFor(property)
      }
    ]
  })
}

function controlFor(property: Readonly<Record<string, unknown>>): SettingControl | null {
  const { type, anyOf, enum: values, minimum, maximum } = property
  // Both spellings of a choice end up as branches: the enum `["plain", "rich"]` becomes `[{ const:
  // "plain" }, { const: "rich" }]`. `anyOf` wins when both are there.
  const branches = Array.isArray(anyOf) ? anyOf : values && toBranches(values)
  const options = Array.isArray(branches) ? selectOptionsFromUnion(branches) : null
  // Has to come before the types, since a choice of texts can also say `type: "string"` and would
  // end up as a free text field.
  if (options) return { type: "select", options }
  if (type === "boolean") return { type: "switch" }
  if (type === "string") return { type: "text" }
  if (type === "object") return { type: "group", fields: fieldsOf(property) }
  // Lists, null and unions that are no plain choice end here, without a control.
  if (type !== "number" && type !== "integer") return null
  return {
    type: "number",
    isWhole: type === "integer",
    min: typeof minimum === "number" ? minimum : -Infinity,
    max: typeof maximum === "number" ? maximum : Infinity
  }
}

/** Choices, when every branch of a union is one text and nothing else. */
export function selectOptionsFromUnion(
  branches: readonly unknown[]
): readonly SelectOption[] | null {
  // Without this, no options for no branches would pass the comparison below and give a select
  // with nothing in it.
  if (branches.length === 0) return null
  const options = branches.flatMap((branch): readonly SelectOption[] => {
    if (!isRecord(branch)) return []
    const { const: constant, enum: values, title } = branch
    // `{ const: "a" }` and `{ enum: ["a"] }` mean the same; an enum of two texts is no single
    // choice and gives null.
    const value = typeof constant === "string" ? constant : onlyText(values)
    return value === null ? [] : [{ value, title: textOrNull(title) }]
  })
  // Unfit branches were dropped above, so a lower count reveals them: "a" and 1 give one option
  // for two branches, hence null.
  return options.length === branches.length ? options : null
}

function toBranches(values: unknown): readonly unknown[] {
  return Array.isArray(values) ? values.map((value: unknown) => ({ const: value })) : []
}

function onlyText(values: unknown): string | null {
  return Array.isArray(values) && values.length === 1 ? textOrNull(values[0]) : null
}

function textOrNull(value: unknown): string | null {
  return typeof value === "string" ? value : null
}
