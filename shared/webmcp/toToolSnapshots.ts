import type { ToolAnnotations, ToolList } from "./ToolMetadata.ts"

/** One tool as a listing found it. */
export interface ToolSnapshot {
  readonly id: string
  /** Of the document that holds the tool. After a navigation, the same window has another one. */
  readonly documentId: string
  readonly name: string
  readonly title: string
  readonly description: string
  readonly inputSchema: object | undefined
  readonly outputSchema: object | undefined
  readonly annotations: ToolAnnotations | null
  readonly origin: string
  readonly source: Window
  /** Only where it can be read from here. */
  readonly sourceDocument: Document | undefined
}

export function toToolSnapshots(
  { documentId, tools }: ToolList,
  source: Window,
  sourceDocument: Document | undefined,
  origin: string
): readonly ToolSnapshot[] {
  return tools.map((tool) => ({
    id: tool.id,
    documentId,
    name: tool.name,
    title: tool.title,
    description: tool.description,
    inputSchema: parseSchema(tool.serializedSchema),
    outputSchema: parseSchema(tool.serializedOutputSchema),
    annotations: tool.annotations ? { ...tool.annotations } : null,
    origin,
    source,
    sourceDocument
  }))
}

const parseSchema = (text: string | undefined): object | undefined =>
  text === undefined ? undefined : JSON.parse(text)
