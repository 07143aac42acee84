import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { isSupportedSchema } from "./isSupportedSchema.ts"

/** No name in a schema has this sign, so the keys of different paths stay apart. */
export const PATH_JOINER = "\u001F"

/** By flat key, the names from the root to the field. */
export type FieldMapping = Readonly<Record<string, readonly string[]>>

export interface FlattenedSchema {
  /** Has all fields side by side, under their flat keys. */
  readonly flatSchema: JsonSchema & { readonly properties: Readonly<Record<string, JsonSchema>> }
  readonly mapping: FieldMapping
}

interface FlattenOptions {
  /** Keeps a property whole that has properties itself. */
  readonly atomicPropertyPredicate: (property: JsonSchema) => boolean
}

export function createFlattenedSchema(
  schema: JsonSchema,
  { atomicPropertyPredicate }: FlattenOptions
): FlattenedSchema {
  const { properties: _, required: __, ...others } = schema
  const fields = flattenJsonSchema(schema, [], true, atomicPropertyPredicate)
  const required = fields.filter(({ isRequired }) => isRequired).map(({ key }) => key)
  return {
    flatSchema: {
      ...others,
      properties: Object.fromEntries(fields.map(({ key, property }) => [key, property])),
      ...(required.length > 0 && { required })
    },
    mapping: Object.fromEntries(fields.map(({ key, path }) => [key, path]))
  }
}

interface FlatField {
  readonly key: string
  readonly path: readonly string[]
  readonly property: JsonSchema
  readonly isRequired: boolean
}

function flattenJsonSchema(
  { properties, required }: JsonSchema,
  parentPath: readonly string[],
  isParentRequired: boolean,
  isAtomic: (property: JsonSchema) => boolean
): readonly FlatField[] {
  if (!isRecord(properties)) return []
  const requiredNames = new Set(Array.isArray(required) ? required : [])
  return Object.entries(properties).flatMap(([name, value]) => {
    // `true` and `false` are schemas, too. No field fits them.
    const property = isRecord(value) ? value : {}
    const path = [...parentPath, name]
    const isRequired = isParentRequired && requiredNames.has(name)
    return hasFields(property) && !isAtomic(property)
      ? flattenJsonSchema(property, path, isRequired, isAtomic)
      : [{ key: path.join(PATH_JOINER), path, property, isRequired }]
  })
}

const hasFields = (property: JsonSchema): boolean =>
  isSupportedSchema(property) &&
  isRecord(property.properties) &&
  Object.keys(property.properties).length > 0
