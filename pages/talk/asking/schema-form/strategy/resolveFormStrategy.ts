import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { getFieldSpec, isSupportedFieldSpec } from "../fields/FieldSpec.ts"
import { createFlattenedSchema, type FlattenedSchema } from "./createFlattenedSchema.ts"
import { isFileWithMetadataField } from "./isFileWithMetadataField.ts"
import { isSupportedSchema } from "./isSupportedSchema.ts"
import { safeResolveSchemaRefs } from "./resolveSchemaRefs.ts"

export type FormStrategy =
  /** The value is written as JSON. */
  { readonly type: "json-editor"; readonly resolvedSchema: JsonSchema } | DynamicFormStrategy

/** Each value has a field of its own. */
export interface DynamicFormStrategy extends FlattenedSchema {
  readonly type: "dynamic"
  readonly resolvedSchema: JsonSchema
  readonly checkIsAtomicProperty: (property: JsonSchema) => boolean
}

/** How somebody fills in, or reads, what a schema describes. */
export function resolveFormStrategy(schema: JsonSchema, isReadOnly: boolean): FormStrategy {
  if (!isReadOnly && !isSupportedSchema(schema)) {
    return { type: "json-editor", resolvedSchema: schema }
  }
  const resolvedSchema = safeResolveSchemaRefs(schema)
  const { flatSchema, mapping } = createFlattenedSchema(resolvedSchema, {
    atomicPropertyPredicate: isFileWithMetadataField
  })
  const hasFields =
    Object.values(flatSchema.properties).every((property) =>
      isSupportedFieldSpec(getFieldSpec(property))
    ) && !Object.values(mapping).flat().some(isReservedName)
  if (!hasFields) return { type: "json-editor", resolvedSchema }
  return {
    type: "dynamic",
    resolvedSchema,
    flatSchema,
    mapping,
    checkIsAtomicProperty: isFileWithMetadataField
  }
}

/** Every object has these already. Forms keep no errors under them. */
const isReservedName = (name: string): boolean =>
  ["__proto__", "constructor", "prototype"].includes(name)
