import type { CallToolResult } from "@modelcontextprotocol/client"
import type { McpAppRequests, McpServerHandlers } from "../../../parts/live-app-host/index.ts"
import type { DadiVudClient } from "../../procedures/index.ts"
import type { AppCallResults } from "./appCallResults.ts"
import type { OpenApp } from "./openApps.ts"

/** Some tools ask people first, or start a machine. */
export const APP_CALL_RESULT_TIMEOUT_MS = 120_000

interface AppAtWork {
  readonly client: Pick<DadiVudClient, "plugins">
  readonly botId: string
  readonly app: Pick<OpenApp, "threadId" | "pluginId" | "version" | "server">
  readonly newId: () => string
}

interface BotAppServerOptions extends AppAtWork {
  readonly results: AppCallResults
  /** What the app reads of a call that came to nothing. */
  readonly texts: Readonly<Record<"callFailed" | "callTimedOut" | "callsNotYet", string>>
}

/** Lets an app speak with its own server, through the bot that has shown it. */
export function botAppServer({
  client,
  botId,
  app,
  results,
  newId,
  texts
}: BotAppServerOptions): McpServerHandlers {
  const { threadId, pluginId, version, server } = app
  return {
    async callTool({ name: tool, arguments: input = {} }) {
      const callId = newId()
      // The thread may tell the result before the call has answered, or when its answer is lost.
      const awaited = results.wait(callId, APP_CALL_RESULT_TIMEOUT_MS)
      const answered = client.plugins.callAppTool
        .mutate({ botId, threadId, callId, pluginId, version, server, tool, arguments: input })
        .then(
          (answer) => (answer.decision === "refused" ? failedCall(answer.message) : awaited),
          () => failedCall(texts.callFailed)
        )
      return (await Promise.race([awaited, answered])) ?? failedCall(texts.callTimedOut)
    },
    async readResource() {
      throw new Error(texts.callsNotYet)
    },
    listResources: async () => ({ resources: [] }),
    listResourceTemplates: async () => ({ resourceTemplates: [] })
  }
}

const failedCall = (text: string): CallToolResult => ({
  isError: true,
  content: [{ type: "text", text }]
})

type AppMessage = Pick<Parameters<McpAppRequests["sendMessage"]>[0], "content">

/** Tells the bot what somebody has said in an app. */
export async function sendAppMessage(
  { client, botId, app: { threadId, pluginId, version }, newId }: AppAtWork,
  { content }: AppMessage
): Promise<{ readonly isError?: true }> {
  const text = content
    .flatMap((block) => (block.type === "text" ? block.text : []))
    .join("\n")
    .trim()
  if (text === "") return { isError: true }
  const message = { botId, threadId, pluginId, version, text, idempotencyKey: newId() }
  return client.plugins.appMessage.mutate(message).then(
    () => ({}),
    () => ({ isError: true })
  )
}
