import { Schema } from "effect"

/** What a catalogue holds at most: all of it goes to the model with each question. */
export const APP_PROVIDED_TOOL_LIMITS = {
  groups: 32,
  toolsPerGroup: 64,
  toolsInAll: 256,
  nameChars: 64,
  descriptionChars: 1024,
  /** Of a tool's two schemas, as JSON. */
  schemaChars: 32_768
} as const

/** How calls reach the tools of a group. */
export const APP_PROVIDED_TOOL_TRANSPORTS = { localBridge: "local_bridge" } as const

/** Tools called alike could not be told apart, and a name of signs alone says nothing. */
const Name = Schema.String.check(
  Schema.isMaxLength(APP_PROVIDED_TOOL_LIMITS.nameChars),
  Schema.isPattern(/[a-z\d]/i)
)

const JsonSchemaDocument = Schema.Record(Schema.String, Schema.Json).check(
  Schema.makeFilter(
    (schema) => JSON.stringify(schema).length <= APP_PROVIDED_TOOL_LIMITS.schemaChars
  )
)

export const AppProvidedToolSchema = Schema.Struct({
  name: Name,
  description: Schema.String.check(Schema.isMaxLength(APP_PROVIDED_TOOL_LIMITS.descriptionChars)),
  inputSchema: JsonSchemaDocument,
  outputSchema: JsonSchemaDocument,
  /** Whether the user is asked before a call runs. */
  requiresConfirmation: Schema.Boolean
})
/** A tool of this app that the assistant can use. */
export type AppProvidedTool = typeof AppProvidedToolSchema.Type

const AppProvidedToolGroupSchema = Schema.Struct({
  name: Name,
  description: Schema.String,
  transport: Schema.optionalKey(Schema.Literal(APP_PROVIDED_TOOL_TRANSPORTS.localBridge)),
  tools: Schema.Array(AppProvidedToolSchema).check(
    Schema.isMaxLength(APP_PROVIDED_TOOL_LIMITS.toolsPerGroup)
  )
})
export type AppProvidedToolGroup = typeof AppProvidedToolGroupSchema.Type

export const AppProvidedToolsCatalogSchema = Schema.Struct({
  groups: Schema.Array(AppProvidedToolGroupSchema).check(
    Schema.isMaxLength(APP_PROVIDED_TOOL_LIMITS.groups),
    Schema.makeFilter((groups) => countTools(groups) <= APP_PROVIDED_TOOL_LIMITS.toolsInAll)
  )
})
export type AppProvidedToolsCatalog = typeof AppProvidedToolsCatalogSchema.Type

export const countTools = (groups: readonly { readonly tools: readonly unknown[] }[]): number =>
  groups.reduce((sum, { tools }) => sum + tools.length, 0)
