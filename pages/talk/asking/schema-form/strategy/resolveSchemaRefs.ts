import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"

type Definitions = Readonly<Record<string, unknown>>

/** Definitions that use each other twice grow without bounds. No form has that many parts. */
const MOST_PARTS = 2000

/** The schema that a chain of references ends at. */
export function resolveSchemaProperty(
  schema: JsonSchema,
  definitions: Definitions,
  refsSeen: ReadonlySet<string> = new Set()
): JsonSchema {
  const { $ref } = schema
  if (typeof $ref !== "string") return schema
  if (refsSeen.has($ref)) throw circular($ref)
  return resolveSchemaProperty(
    resolveRef($ref, definitions),
    definitions,
    new Set(refsSeen).add($ref)
  )
}

/** A copy of the schema without references. What stands beside a reference wins. */
export function resolveAllSchemaRefs(
  schema: JsonSchema,
  definitions: Definitions,
  refsSeen: ReadonlySet<string> = new Set(),
  left = { parts: MOST_PARTS }
): JsonSchema {
  if (left.parts-- <= 0) throw new Error("The schema has too many parts")
  const { $ref, ...others } = schema
  if (typeof $ref === "string") {
    if (refsSeen.has($ref)) throw circular($ref)
    const target = resolveSchemaProperty(schema, definitions)
    return resolveAllSchemaRefs(
      { ...target, ...others },
      definitions,
      new Set(refsSeen).add($ref),
      left
    )
  }
  const resolveValue = (value: unknown): unknown => {
    if (Array.isArray(value)) return value.map(resolveValue)
    return isRecord(value) ? resolveAllSchemaRefs(value, definitions, refsSeen, left) : value
  }
  // Unlike an assignment, this makes a property of every name, `__proto__` too.
  return Object.fromEntries(
    Object.entries(schema).map(([key, value]) => [key, resolveValue(value)])
  )
}

/** As it is where a reference leads nowhere or in a circle. */
export function safeResolveSchemaRefs(schema: JsonSchema): JsonSchema {
  const { definitions, $defs } = schema
  try {
    return resolveAllSchemaRefs(schema, {
      ...(isRecord(definitions) && definitions),
      ...(isRecord($defs) && $defs)
    })
  } catch {
    return schema
  }
}

function resolveRef(ref: string, definitions: Definitions): JsonSchema {
  const name = /^#\/(?:\$defs|definitions)\/([^/]+)$/.exec(ref)?.[1]
  const found = name !== undefined && Object.hasOwn(definitions, name) && definitions[name]
  if (!isRecord(found)) throw new Error(`Could not resolve ref: ${ref}`)
  return found
}

const circular = (ref: string) => new Error(`Circular reference detected: ${ref}`)
