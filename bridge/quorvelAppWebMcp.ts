/*
 * Connects the WebMCP tools of a document with the desktop shell in both directions. Each change
 * of the tools leads to a new full list, spaced by the throttle. Each request to execute is
 * answered with one result that carries its callId, also when the tool is missing or throws.
 */
import {
  WEBMCP_MAX_JSON_CHARS,
  WebMcpChannels,
  type ExecuteRequest,
  type ExecuteResult
} from "#shared/desktop/quorvel-apps/webMcpMessages.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { installWebMCP, type ModelContext } from "#shared/webmcp/index.ts"
import type { FrameScriptHost } from "../desktop-shell/in-page/frame-scripts/messages.ts"
import { throttlePublish } from "./quorvel-app-webmcp/throttlePublish.ts"

// Runs in every document of an app, before its own scripts: what they offer with WebMCP, the assistant
// can use.
declare const desktopShell: FrameScriptHost

/** Apps add their tools one after the other. */
const publishEveryMs = 250

// A page on localhost counts as secure over plain http too, so the protocol is checked as well.
if (isSecureContext && location.protocol === "https:") start()

function start(): void {
  const page = document as { readonly modelContext?: ModelContext }
  // A context that the document already has is kept.
  if (!page.modelContext) installWebMCP()
  const context = page.modelContext
  if (!context) return
  // The first change goes out in the same turn. Those within the next 250 ms share one message.
  const { publish } = throttlePublish(() => void publishTools(context), publishEveryMs)
  context.addEventListener("toolchange", publish)
  desktopShell.on(WebMcpChannels.EXECUTE, (request) => {
    void execute(context, request as ExecuteRequest).then((result) =>
      desktopShell.send(WebMcpChannels.RESULT, result)
    )
  })
}

async function publishTools(context: ModelContext): Promise<void> {
  const tools = (await context.getTools()).map(
    ({ name, title, description, inputSchema, outputSchema }) => ({
      name,
      title,
      description,
      inputSchema,
      outputSchema
    })
  )
  desktopShell.send(WebMcpChannels.TOOLS, tools)
}

async function execute(
  context: ModelContext,
  { callId, name, input }: ExecuteRequest
): Promise<ExecuteResult> {
  try {
    // Looked up anew for each request, since the tools can have changed after the list was sent.
    const tool = (await context.getTools()).find((candidate) => candidate.name === name)
    if (!tool) return { callId, ok: false, name: "NotFoundError" }
    const output = await context.executeTool(tool, input as object)
    // A tool answers with a text, or with anything else as JSON.
    const value = parseJson(output) === undefined ? JSON.stringify(output) : output
    // Measured after a plain text has been quoted, so quotes and escapes count. A value of exactly
    // the limit still passes.
    return value.length > WEBMCP_MAX_JSON_CHARS
      ? { callId, ok: false, name: "DataError" }
      : { callId, ok: true, value }
  } catch (error) {
    // Only the name of the error goes back, not its message.
    return { callId, ok: false, name: error instanceof Error ? error.name : "OperationError" }
  }
}
