/*
 * Goes from a schema to fields and back from their entries to a value. `getFormContent` runs
 * through the strategy's mapping once and splits the values in two: shown ones become a
 * `FormField` each, the rest go to `keptValues`. `readFormValue` joins both under flat keys and
 * rebuilds the nesting. It relies on entries coming in the order of `fields`, and on
 * `initialEntry` to tell whether somebody changed one.
 */
import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { getMaybeAuthoredErrorMessage } from "../fields/constraints.ts"
import { toEntry, toValue, type FieldEntry } from "../fields/entries.ts"
import { getFieldSpec, simplify, type FieldSpec } from "../fields/FieldSpec.ts"
import { segmentMatchesJsonPaths } from "../hidden-fields/segmentMatchesJsonPaths.ts"
import { PATH_JOINER } from "../strategy/createFlattenedSchema.ts"
import { flattenValue, reconstructNestedObject } from "../strategy/flattenValue.ts"
import { isFileWithMetadataField } from "../strategy/isFileWithMetadataField.ts"
import type { DynamicFormStrategy } from "../strategy/resolveFormStrategy.ts"

type Values = Readonly<Record<string, unknown>>

/** A field that somebody sees. */
export interface FormField {
  /**
   * The path joined with `PATH_JOINER`; `readFormValue` splits it again to find the place of the
   * value.
   */
  readonly flatKey: string
  readonly path: readonly string[]
  readonly spec: FieldSpec
  readonly title: string
  readonly description: string | undefined
  readonly example: string | undefined
  /** What the schema's author says when the entry is no value. */
  readonly authoredMessage: string | undefined
  readonly isRequired: boolean
  /** The names of the records around it; empty at the top. */
  readonly group: string
  /** Stays to the letter as long as nobody changes the entry. */
  readonly initialValue: unknown
  /**
   * `initialValue` as the widget holds it. Comparing against it is how `readFormValue` sees that
   * an entry is untouched.
   */
  readonly initialEntry: FieldEntry
  /** What is sent when nothing was entered. */
  readonly emptyValue: null | undefined | readonly []
}

export interface FormContent {
  readonly fields: readonly FormField[]
  /** Goes along unseen, by flat key. */
  readonly keptValues: Values
}

export function getFormContent(
  { flatSchema, mapping, resolvedSchema }: DynamicFormStrategy,
  defaultValue: unknown,
  hiddenFields: readonly string[]
): FormContent {
  const given = isRecord(defaultValue) ? defaultValue : {}
  // Begins with everything in the default value. The loop takes out what gets a field, so values
  // that the mapping doesn't know stay and are sent along.
  const values = new Map(Object.entries(flattenValue(given, [], new Set(Object.keys(mapping)))))
  const required = new Set(Array.isArray(flatSchema.required) ? flatSchema.required : [])
  const fields: FormField[] = []
  for (const [flatKey, path] of Object.entries(mapping)) {
    const property = flatSchema.properties[flatKey]!
    const isRequired = required.has(flatKey)
    const spec = getFieldSpec(property)
    // A given null is treated like a missing value here and gives way to the schema's default.
    const initialValue = values.get(flatKey) ?? getInitialValue(property, spec, isRequired)
    if (segmentMatchesJsonPaths(path, hiddenFields)) {
      // A hidden field can't be filled in by anybody, so its initial value is put among the kept
      // ones. Without this a default of the schema would be lost.
      if (initialValue !== undefined) values.set(flatKey, initialValue)
      continue
    }
    values.delete(flatKey)
    const { title, description, examples } = simplify(property)
    fields.push({
      flatKey,
      path,
      spec,
      title: textOf(title) ?? toTitle(path.at(-1) ?? ""),
      description: textOf(description),
      example: Array.isArray(examples) ? textOf(examples[0]) : undefined,
      authoredMessage: getMaybeAuthoredErrorMessage(property),
      isRequired,
      group: getGroup(resolvedSchema, path),
      initialValue,
      initialEntry: toEntry(spec, initialValue),
      emptyValue: isRequired ? getEmptyValue(property, spec) : undefined
    })
  }
  return { fields, keptValues: Object.fromEntries(values) }
}

/** The value that the entries make, each in the place that the schema has for it. */
export function readFormValue(
  { fields, keptValues }: FormContent,
  entries: readonly FieldEntry[],
  schema: JsonSchema
): Values {
  const flat = new Map(Object.entries(keptValues))
  fields.forEach(({ flatKey, spec, initialEntry, initialValue, emptyValue }, index) => {
    const entry = entries[index]
    // Compared as JSON because an entry can be an array, which would never equal another one by
    // identity.
    const isUntouched = JSON.stringify(entry) === JSON.stringify(initialEntry)
    // An untouched field gives back its initial value itself and not one converted to an entry and
    // back, which might differ. Null or undefined falls through to `emptyValue`, which is
    // undefined for an optional field.
    flat.set(flatKey, (isUntouched ? initialValue : toValue(spec, entry)) ?? emptyValue)
  })
  const places = Object.fromEntries(Array.from(flat.keys(), (key) => [key, key.split(PATH_JOINER)]))
  return withRequiredRecords(reconstructNestedObject(Object.fromEntries(flat), places), schema)
}

/** So that a missing field is named itself, and not the record around it. */
function withRequiredRecords(value: Values, { properties, required }: JsonSchema): Values {
  if (!isRecord(properties)) return value
  const added = Object.entries(properties).flatMap(([name, property]) => {
    // Only properties that have properties of their own are records to go into. Files with
    // metadata look like records too but are filled by one field, so they are left as they are.
    if (!isRecord(property) || !isRecord(property.properties)) return []
    if (isFileWithMetadataField(property)) return []
    // With a required `address` that needs a `street` and nothing entered, the value becomes `{
    // address: {} }`, and the check then complains of `address.street`, which has a field. An
    // optional record that is missing stays missing, so its inner fields are not demanded.
    const isNeeded = Array.isArray(required) && required.includes(name)
    const inner = value[name] ?? (isNeeded ? {} : undefined)
    return isRecord(inner) ? [[name, withRequiredRecords(inner, property)]] : []
  })
  return added.length > 0 ? { ...value, ...Object.fromEntries(added) } : value
}

function getInitialValue(property: JsonSchema, spec: FieldSpec, isRequired: boolean): unknown {
  // A default wins, even `false` or 0. An optional field without one starts empty, so that nothing
  // is sent that nobody chose.
  if (property.default !== undefined || !isRequired) return property.default
  // An unticked checkbox looks like an answer, so a required one starts as `false` and not as
  // missing.
  if (spec.type === "boolean") return false
  // Where a required choice has a single option, it is chosen from the start.
  return spec.type === "choice" && spec.options.length === 1 ? spec.options[0]!.value : undefined
}

/** What says "nothing" where a value has to be there. Undefined when nothing will not do. */
function getEmptyValue({ type, anyOf, oneOf }: JsonSchema, spec: FieldSpec): null | undefined | [] {
  // Puts the places where null can be allowed in one list: `type: ["string", "null"]` gives the
  // names themselves, `anyOf: [{ type: "null" }]` gives schemas. That is why both forms are
  // tested.
  const alternatives = [type, anyOf, oneOf].flat()
  const acceptsNull = alternatives.some(
    (one) => one === "null" || (isRecord(one) && one.type === "null")
  )
  // Stands before the lists, so a required list that may be null is sent as null and not as `[]`
  // when it is empty.
  if (acceptsNull) return null
  return spec.type === "list" || spec.type === "choices" ? [] : undefined
}

/**
 * Leaves out the last name, which is the field's own. The path `trip`, `start_place`, `city` gives
 * "Trip, Start place" if the schema has no titles for the records.
 */
function getGroup(schema: JsonSchema, path: readonly string[]): string {
  const titles: string[] = []
  let record: unknown = schema
  for (const name of path.slice(0, -1)) {
    // Once a name is not found, `record` stays undefined for the rest of the path, and the titles
    // are made from the names.
    record = isRecord(record) && isRecord(record.properties) ? record.properties[name] : undefined
    titles.push(textOf(isRecord(record) && record.title) ?? toTitle(name))
  }
  return titles.join(", ")
}

/** `start_date` and `startDate` become "Start date". */
export function toTitle(name: string): string {
  // A capital is split off only between small letters, so short forms stay whole: `userID` becomes
  // "UserID".
  const words = name
    .replaceAll(/[_-]+/g, " ")
    .replaceAll(
      /(\p{Ll})(\p{Lu})(?=\p{Ll})/gu,
      (_, end: string, start: string) => `${end} ${start.toLowerCase()}`
    )
    .trim()
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/**
 * An empty text counts as none, so that `??` can fall back to a title made from the name.
 */
const textOf = (value: unknown): string | undefined =>
  typeof value === "string" && value !== "" ? value : undefined
