/*
 * Builds the tool uses for reading a file, running a script and searching the web. Nothing is
 * read, run or searched: texts, duration and result all come from the caller. `arguments` is a
 * function because the file and the script need the id of the call, which only exists once the
 * answer makes it.
 */
import type { MessageReference } from "#shared/records/chat/index.ts"
import type { ToolUse } from "../../answers/AnswerWriter.ts"

// The tools that answers use, with what each says of a call while it runs and after.

export const readFile = (
  file: string,
  found: string,
  linesRead: number,
  takesMs: number
): ToolUse => ({
  name: "read_file",
  working: `Reading ${file}`,
  done: `Read ${file}`,
  takesMs,
  arguments: ({ id }) => ({
    type: "tool",
    content: `# ${file}`,
    toolUIState: {
      type: "file",
      toolCallId: id,
      operations: [{ type: "read", uri: file, offset: 0, linesRead }]
    }
  }),
  result: found
})

export const runPython = (
  { working, done }: Pick<ToolUse, "working" | "done">,
  script: string,
  output: string,
  takesMs: number
): ToolUse => ({
  name: "code_interpreter",
  working,
  done,
  takesMs,
  // The output shows up only once the call is done; until then the same command stands there as
  // running.
  arguments: ({ id, isDone }) => ({
    type: "tool",
    content: `$ ${script}`,
    toolUIState: {
      type: "command",
      toolCallId: id,
      command: script,
      description: done,
      result: isDone ? { status: "success", output } : { status: "running" }
    }
  })
})

/**
 * Without images the result has no `images` key at all, since spreading `false` adds nothing.
 */
export const searchWeb = (
  query: string,
  sources: readonly { readonly title: string; readonly url: string }[],
  takesMs: number,
  images: readonly MessageReference[] = []
): ToolUse => ({
  name: "web_search",
  working: `Looking up ${query}`,
  done: `Looked up ${query}`,
  takesMs,
  arguments: () => ({ query }),
  result: { query, sources, ...(images.length > 0 && { images }) }
})
