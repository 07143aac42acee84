import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"

/** The kinds of effect whose inputs and outputs have a form of their own. */
export type KnownEffectKind =
  | "shell"
  | "file_read"
  | "file_write"
  | "file_edit"
  | "web_fetch"
  | "subagent"

export const effectFields = {
  toolCallId: z.string(),
  detail: z.object({
    kind: knownText<KnownEffectKind>(),
    /** As the agent called the tool. */
    toolName: z.string(),
    /** Read with the schema of its kind. */
    input: z.unknown().optional(),
    /** Of a plugin's tool. */
    pluginName: z.string().optional(),
    /** Of a subagent: its name. */
    display: z.looseObject({ message: z.string().optional() }).optional(),
    /** Of a subagent, once it has a session. */
    childSessionId: z.string().optional()
  }),
  state: z.object({
    status: knownText<
      "pending" | "running" | "blocked" | "completed" | "failed" | "cancelled" | "skipped"
    >(),
    /** Of a completed one, read with the schema of its kind. */
    output: z.unknown().optional(),
    /** What it has printed so far. */
    outputText: z.string().optional(),
    error: z.object({ message: z.string() }).optional(),
    /** Read with `EffectDisplayAdvisoriesSchema`. */
    display: z.unknown().optional()
  })
}

// Inputs and outputs by kind. One that does not fit counts as missing, and the effect is shown without it.

export const ShellInputSchema = z.object({
  command: z.string(),
  description: z.string().optional()
})
export const ShellOutputSchema = z.object({ stdout: z.string(), stderr: z.string() })

export const FileReadInputSchema = z.object({
  filePath: z.string(),
  /** The first line to read, from 0. */
  offset: z.number().optional()
})
export const FileReadOutputSchema = z.object({
  filePath: z.string(),
  numLines: z.number(),
  /** From 1. */
  startLine: z.number()
})

export const FileWriteInputSchema = z.object({ filePath: z.string(), content: z.string() })
export const FileWriteOutputSchema = z.object({
  fileExisted: z.boolean(),
  previousContent: z.string().nullish()
})

export const FileEditInputSchema = z.object({
  filePath: z.string(),
  changes: z.array(z.object({ oldString: z.string(), newString: z.string() }))
})
export const FileEditOutputSchema = z.object({
  occurrences: z.array(
    z.object({
      /** From 1. */
      startLine: z.number(),
      oldText: z.string(),
      newText: z.string()
    })
  )
})

export const SubagentInputSchema = z.object({ agent: z.string(), task: z.string() })
export const SubagentOutputSchema = z.object({ response: z.string() })

export const WebFetchOutputSchema = z.object({ content: z.string() })

/** Of a tool that an MCP server has. */
export const McpToolOutputSchema = z.object({
  structuredContent: z.record(z.string(), z.unknown()).optional(),
  _meta: z.record(z.string(), z.unknown()).optional(),
  /** The page that shows the result, at the server that gave it. */
  app: z.object({ server: z.string(), resourceUri: z.string() }).optional()
})

/** What an effect says beside its result. */
export const EffectDisplayAdvisoriesSchema = z.object({
  warnings: z.array(z.string()).optional(),
  approvalNote: z.string().optional()
})
