import type { Schema } from "effect"
import {
  APP_PROVIDED_TOOL_LIMITS,
  getAppProvidedToolTaskName,
  type AppProvidedTool
} from "#shared/records/app-provided-tools/index.ts"
import type { AppEntry } from "#shared/service/apps.ts"
import type { QuorvelAppWebMcp } from "../web-apps/index.ts"
import type { AppProvidedToolsApi } from "./getAppProvidedToolsApi.ts"
import { startQuorvelAppCallbackOnce } from "./startQuorvelAppCallbackOnce.ts"
import { toAppProvidedTool } from "./toAppProvidedTool.ts"

/** A web app that stands beside a chat. */
export interface OpenQuorvelApp extends Pick<AppEntry, "id" | "title"> {
  /** Of the view that it is in. */
  readonly viewId: string
  /** By `performance.now`. */
  readonly openedAt: number
}

/** For so long after it was opened an app may still be loading. Most have their tools after one second. */
const LOAD_LIMIT_MS = 4000
const lookEveryMs = 100

const groupPrefix = "web_app"
const groupNameOf = (appId: string): string => `${groupPrefix} ${appId}`

/** By the name that a model calls it by, which tells it also when the app is closed. */
export const isToolOfQuorvelApp = (taskName: string, appId: string): boolean =>
  taskName.startsWith(getAppProvidedToolTaskName(groupNameOf(appId), ""))

/** The tools that the app beside a chat offers. Without an app there are none. */
export function getQuorvelAppToolsApi(
  { getQuorvelAppWebMcpTools, executeQuorvelAppWebMcpTool }: QuorvelAppWebMcp,
  app: OpenQuorvelApp | null
): AppProvidedToolsApi {
  /** By the name that models call them by. The first of two that would be called alike. */
  const listTools = async (): Promise<ReadonlyMap<string, AppProvidedTool>> => {
    const tools = new Map<string, AppProvidedTool>()
    if (!app) return tools
    for (const record of await getQuorvelAppWebMcpTools()) {
      const tool = record.viewId === app.viewId ? toAppProvidedTool(record) : undefined
      const taskName = tool && getAppProvidedToolTaskName(groupNameOf(app.id), tool.name)
      if (taskName && !tools.has(taskName)) tools.set(taskName, tool)
      if (tools.size === APP_PROVIDED_TOOL_LIMITS.toolsPerGroup) break
    }
    return tools
  }
  return {
    async getAppProvidedToolsCatalog() {
      if (!app) return { groups: [] }
      let tools = await listTools()
      // Whoever asks right after opening an app means it.
      while (tools.size === 0 && performance.now() - app.openedAt < LOAD_LIMIT_MS) {
        await new Promise((resolve) => setTimeout(resolve, lookEveryMs))
        tools = await listTools()
      }
      if (tools.size === 0) return { groups: [] }
      const description = `Tools of “${app.title}”, a web app that the user has open beside the chat.`
      return { groups: [{ name: groupNameOf(app.id), description, tools: [...tools.values()] }] }
    },
    executeAppProvidedToolCallback: ({ callbackId, name, arguments: input }) =>
      startQuorvelAppCallbackOnce(callbackId, async () => {
        const tool = (await listTools()).get(name)
        if (!app || !tool) throw new Error("The app has been closed")
        const call = { viewId: app.viewId, name: tool.name, input }
        return executeQuorvelAppWebMcpTool(call).then(readOutput).catch(tellFailure)
      }),
    // The chat asks before each call, and nobody else makes any.
    allowAppProvidedToolCall: async () => {},
    ownsToolName: (name) => name.startsWith(`${groupPrefix}_`)
  }
}

const readOutput = (json: string): Schema.Json => JSON.parse(json)

/** An app may name its errors and write what it likes into them: the model learns the kind only. */
function tellFailure(cause: unknown): never {
  const kind = cause instanceof Error ? cause.name : "OperationError"
  const hasGone = kind === "InvalidStateError" || kind === "NotFoundError"
  throw new Error(hasGone ? "The app has been closed" : `The app has failed: ${kind}`, { cause })
}
