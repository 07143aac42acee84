import { isRecord } from "../helpers/values/isRecord.ts"

/** What a tool may say of itself, so that a host knows when to ask the user. */
export const annotationNames = [
  "consequentialHint",
  "debugging",
  "readOnlyHint",
  "untrustedContentHint"
] as const
export type ToolAnnotations = Partial<Record<(typeof annotationNames)[number], boolean>>

/** What other frames learn of a tool. */
export interface ToolMetadata {
  readonly id: string
  readonly name: string
  readonly title: string
  readonly description: string
  /** The schemas as JSON. */
  readonly serializedSchema?: string | undefined
  readonly serializedOutputSchema?: string | undefined
  readonly annotations?: ToolAnnotations | undefined
}

/** The tools that one document shows to another. */
export interface ToolList {
  readonly documentId: string
  readonly tools: readonly ToolMetadata[]
}

export function readToolList(value: unknown): ToolList {
  if (!isRecord(value) || typeof value.documentId !== "string" || !Array.isArray(value.tools)) {
    throw new TypeError("Invalid tool list from the frame")
  }
  return { documentId: value.documentId, tools: value.tools.map(readToolMetadata) }
}

/** Another frame may send anything: only what is known gets through. */
export function readToolMetadata(value: unknown): ToolMetadata {
  if (!isRecord(value)) throw new TypeError("Invalid tool metadata from the frame")
  const { id, name, title, description, serializedSchema, serializedOutputSchema } = value
  if (
    typeof id !== "string" ||
    typeof name !== "string" ||
    typeof title !== "string" ||
    typeof description !== "string"
  ) {
    throw new TypeError("Invalid tool metadata from the frame")
  }
  return {
    id,
    name,
    title,
    description,
    serializedSchema: textOrNothing(serializedSchema),
    serializedOutputSchema: textOrNothing(serializedOutputSchema),
    annotations: readAnnotations(value.annotations)
  }
}

const textOrNothing = (value: unknown) => (typeof value === "string" ? value : undefined)

function readAnnotations(value: unknown): ToolAnnotations | undefined {
  if (value === undefined) return undefined
  if (!isRecord(value)) throw new TypeError("Invalid tool annotations from the frame")
  const annotations: ToolAnnotations = {}
  for (const name of annotationNames) {
    const hint = value[name]
    if (hint === undefined) continue
    if (typeof hint !== "boolean") throw new TypeError(`Invalid ${name} annotation from the frame`)
    annotations[name] = hint
  }
  return annotations
}
