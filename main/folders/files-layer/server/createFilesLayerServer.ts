/*
 * Makes MCP servers whose tools all work on one session. The factory builds a new McpServer each
 * time it is called, but the session comes from the closure and is shared among them. A tool's
 * handler hands its work to answer, which describes the request as a call, runs it through
 * runFolderTool while withProgress looks after it, and adds the record text at the end.
 */
import {
  type CallToolResult,
  McpServer,
  type McpServerFactory,
  type ServerContext
} from "@modelcontextprotocol/server"
import {
  FILES_LAYER_TOOL_NAMES,
  type FilesLayerToolName,
  type FileToolResult,
  withRecordText
} from "#shared/desktop/files-layer/fileTools.ts"
import type { FolderSession } from "../calls/FolderSession.ts"
import {
  editArguments,
  editFolderFile,
  FILE_TOOL_DESCRIPTIONS,
  readFileArguments,
  readFolderFile,
  writeFileArguments,
  writeFolderFile
} from "../tools/fileTools.ts"
import { bashArguments, BASH_TOOL_DESCRIPTION, runFolderBash } from "./runFolderBash.ts"
import { runFolderTool, type RunTool } from "./runFolderTool.ts"
import { withProgress } from "./withProgress.ts"

const { readFile, edit, writeFile, bash } = FILES_LAYER_TOOL_NAMES

/** Makes the server that gives the assistant the tools of a session. */
export function createFilesLayerServer({
  session,
  progressIntervalMs
}: {
  readonly session: FolderSession
  readonly progressIntervalMs: number
}): McpServerFactory {
  async function answer(
    toolName: FilesLayerToolName,
    context: ServerContext,
    run: RunTool
  ): Promise<CallToolResult> {
    // A request may come without _meta, and the default gives the call an object in any case.
    const { id, signal, _meta: meta = {} } = context.mcpReq
    const call = { session, toolName, signal, request: { id, meta } }
    const result = await withProgress({
      context,
      intervalMs: progressIntervalMs,
      // Passed as a function, so the tool doesn't start before withProgress calls it.
      operation: () => runFolderTool(call, run)
    })
    return toCallToolResult(withRecordText(result))
  }

  return () => {
    const server = new McpServer({ name: "oska-files-layer", version: "1.0.0" })
    // The handler keeps the values and gives answer a function that still waits for its call, so
    // the steps around a tool needn't know its arguments.
    server.registerTool(
      readFile,
      { description: FILE_TOOL_DESCRIPTIONS[readFile], inputSchema: readFileArguments },
      (values, context) => answer(readFile, context, (call) => readFolderFile(call, values))
    )
    server.registerTool(
      edit,
      { description: FILE_TOOL_DESCRIPTIONS[edit], inputSchema: editArguments },
      (values, context) => answer(edit, context, (call) => editFolderFile(call, values))
    )
    server.registerTool(
      writeFile,
      { description: FILE_TOOL_DESCRIPTIONS[writeFile], inputSchema: writeFileArguments },
      (values, context) => answer(writeFile, context, (call) => writeFolderFile(call, values))
    )
    server.registerTool(
      bash,
      { description: BASH_TOOL_DESCRIPTION, inputSchema: bashArguments },
      (values, context) => answer(bash, context, (call) => runFolderBash(call, values))
    )
    return server
  }
}

/** Ours can't be written to, which the library's type has no word for. */
function toCallToolResult(result: FileToolResult): CallToolResult {
  // The cast changes nothing at run time. It also keeps the compiler from comparing the two types,
  // so a change to the shape of FileToolResult won't show up here.
  return result as unknown as CallToolResult
}
