import { annotationNames, type ToolAnnotations, type ToolMetadata } from "./ToolMetadata.ts"

export type ExecuteTool = (input: object, options: { readonly signal: AbortSignal }) => unknown

/** What a page says of a tool that it offers. */
export interface ToolDefinition extends Omit<ToolMetadata, "id"> {
  readonly execute: ExecuteTool
}

/**
 * Reads the members in alphabetical order, each once, as browsers read the records that pages hand them:
 * a getter of the page may do anything.
 */
export function readToolDefinition(value: unknown): ToolDefinition {
  const definition = toMembers(value, "The tool must be an object")
  const annotations = readHints(definition.annotations)
  const description = readRequiredText(definition.description, "description")
  const execute = definition.execute
  if (typeof execute !== "function") throw new TypeError("execute must be a function")
  const serializedSchema = serializeSchema(definition.inputSchema, "inputSchema")
  const name = readRequiredText(definition.name, "name")
  const serializedOutputSchema = serializeSchema(definition.outputSchema, "outputSchema")
  const title = definition.title
  return {
    name,
    title: title === undefined ? "" : toText(title).toWellFormed(),
    description,
    serializedSchema,
    serializedOutputSchema,
    annotations,
    execute: execute as ExecuteTool
  }
}

export type Members = Readonly<Record<string, unknown>>

/** A record of options: nothing at all is an empty one, a function is an object too. */
export function toMembers(value: unknown, problem: string): Members {
  if (!isObject(value)) throw new TypeError(problem)
  return value as Members
}

export const isObject = (value: unknown): value is object =>
  (typeof value === "object" && value !== null) || typeof value === "function"

/** As JSON. What the page's own `toJSON` throws goes back to the page. */
export function serializeObject(value: unknown, name: string): string {
  if (!isObject(value)) throw new TypeError(`${name} must be an object`)
  const text: string | undefined = JSON.stringify(value)
  if (text === undefined) throw new TypeError(`${name} has no JSON form`)
  return text
}

function readHints(value: unknown): ToolAnnotations | undefined {
  if (value === undefined || value === null) return undefined
  const hints = toMembers(value, "annotations must be an object")
  return Object.fromEntries(annotationNames.map((name) => [name, Boolean(hints[name])]))
}

function readRequiredText(value: unknown, name: string): string {
  if (value === undefined) throw new TypeError(`${name} is required`)
  return toText(value)
}

/** As browsers make texts of what pages hand them. Fails for a symbol, which `String` would describe. */
export const toText = (value: unknown): string => "".concat(value as string)

const serializeSchema = (value: unknown, name: string): string | undefined =>
  value === undefined ? undefined : serializeObject(value, name)
