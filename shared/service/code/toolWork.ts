import { z } from "zod"

const toolCallId = z.string()
const uri = z.string()
const lines = z.array(z.string())

const CommandWorkSchema = z.object({
  type: z.literal("command"),
  toolCallId,
  command: z.string(),
  description: z.string().optional(),
  result: z.discriminatedUnion("status", [
    z.object({ status: z.literal("running") }),
    z.object({ status: z.literal("failed"), error: z.string() }),
    z.object({ status: z.literal("success"), output: z.string() })
  ])
})

const FileOperationSchema = z.discriminatedUnion("type", [
  /** `offset` is the first line read, from 0. */
  z.object({ type: z.literal("read"), uri, offset: z.number(), linesRead: z.number() }),
  z.object({ type: z.literal("create"), uri, content: z.string() }),
  z.object({
    type: z.literal("replace"),
    uri,
    blocks: z.array(z.object({ search: z.string(), replace: z.string() })),
    fileContentBefore: z.string()
  }),
  z.object({
    type: z.literal("replace_preview"),
    uri,
    blocks: z.array(
      z.object({
        oldStartLine: z.number(),
        oldLines: lines,
        newStartLine: z.number(),
        newLines: lines
      })
    )
  }),
  z.object({ type: z.literal("delete"), uri })
])
export type FileOperation = z.infer<typeof FileOperationSchema>

/** The `publicArguments` of a call that ran a command or worked on files: what came of it, ready to show. */
export const ToolWorkSchema = z.object({
  type: z.literal("tool"),
  /** One line: "$ " and the command, or "# " and the file. */
  content: z.string(),
  toolUIState: z.discriminatedUnion("type", [
    CommandWorkSchema,
    z.object({ type: z.literal("file"), toolCallId, operations: z.array(FileOperationSchema) })
  ])
})
export type ToolWork = z.infer<typeof ToolWorkSchema>
