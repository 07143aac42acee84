/*
 * Describes with schemas the arguments of a tool that report its work as a command or as file
 * operations, and returns the inner toolUIState when they match. Other arguments give undefined
 * instead of an error, so a caller can try this first and go on with another reading.
 */
import { z } from "zod"

const editBlock = z.object({ search: z.string(), replace: z.string() })

/**
 * The type picks the fields that must be there; a read without offset or linesRead gets 0 for
 * each.
 */
const fileOperation = z.discriminatedUnion("type", [
  z.object({ type: z.literal("create"), uri: z.string(), content: z.string() }),
  z.object({
    type: z.literal("read"),
    uri: z.string(),
    offset: z.number().default(0),
    linesRead: z.number().default(0)
  }),
  z.object({ type: z.literal("delete"), uri: z.string() }),
  z.object({
    type: z.literal("replace"),
    uri: z.string(),
    blocks: z.array(editBlock),
    fileContentBefore: z.string()
  })
])

const toolWork = z.object({
  type: z.literal("tool"),
  toolUIState: z.discriminatedUnion("type", [
    z.object({
      type: z.literal("command"),
      toolCallId: z.string().optional(),
      command: z.string(),
      description: z.string().optional(),
      result: z.discriminatedUnion("status", [
        z.object({ status: z.literal("running") }),
        z.object({ status: z.literal("success"), output: z.string().optional() }),
        z.object({ status: z.literal("failed"), error: z.string().optional() })
      ])
    }),
    z.object({
      type: z.literal("file"),
      toolCallId: z.string().optional(),
      operations: z.array(fileOperation)
    })
  ])
})

export type ToolWork = z.infer<typeof toolWork>["toolUIState"]

/** What a tool for files or commands does, where its arguments tell of the work and not of the request. */
export function readToolWork(toolArguments: unknown): ToolWork | undefined {
  // One operation that does not match, such as a replace without fileContentBefore, makes the
  // whole result undefined.
  return toolWork.safeParse(toolArguments).data?.toolUIState
}
