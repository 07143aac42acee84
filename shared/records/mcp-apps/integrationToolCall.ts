import { z } from "zod"

/** What a tool's server says of a result beside its text: for programs, and not for the model. */
export const IntegrationToolCallMetadataSchema = z.looseObject({
  mcp_meta: z
    .looseObject({
      structuredContent: z.record(z.string(), z.unknown()).nullish(),
      _meta: z.record(z.string(), z.unknown()).nullish()
    })
    .nullish()
})

export type IntegrationToolCallMetadata = z.infer<typeof IntegrationToolCallMetadataSchema>

export type McpTextContent = {
  readonly type: "text"
  readonly text: string
}

/** A tool's result in the terms of its server's protocol. */
export type McpToolResult = {
  readonly content: McpTextContent[]
  readonly structuredContent?: Record<string, unknown>
  readonly _meta?: Record<string, unknown>
}

export function convertIntegrationToolCallResult({
  content,
  metadata
}: {
  readonly content: readonly McpTextContent[]
  readonly metadata?: IntegrationToolCallMetadata | undefined
}): McpToolResult {
  const { structuredContent, _meta } = metadata?.mcp_meta ?? {}
  return {
    content: [...content],
    ...(structuredContent && { structuredContent }),
    ...(_meta && { _meta })
  }
}
