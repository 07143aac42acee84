import { Schema } from "effect"
import {
  AppProvidedToolsCatalogSchema,
  getAppProvidedToolTaskName,
  type AppProvidedToolsCatalog
} from "#shared/records/app-provided-tools/index.ts"
import { executeTool, type RegisteredTool } from "./executeTool.ts"

export interface RegisteredGroup {
  readonly name: string
  readonly description: string
  readonly tools: readonly RegisteredTool[]
}

export interface CallbackRequest {
  readonly callbackId: string
  /** By which the model has called the tool. */
  readonly name: string
  readonly arguments: unknown
  readonly chatId?: string
}

export interface AppProvidedToolsRegistry {
  readonly getCatalog: () => AppProvidedToolsCatalog
  /** Runs each callback once. Who asks again, such as a page after a reload, gets the same result. */
  readonly executeCallback: (request: CallbackRequest) => Promise<Schema.Json>
  /** No result of before is given again. Those that are on their way go once they have arrived. */
  readonly forgetFinished: () => void
}

/** Throws when the groups make no catalogue. */
export function createAppProvidedToolsRegistry(
  groups: readonly RegisteredGroup[]
): AppProvidedToolsRegistry {
  // Decoding leaves out what runs the tools.
  const catalog = Schema.decodeUnknownSync(AppProvidedToolsCatalogSchema)({ groups })
  const tools = new Map(
    groups.flatMap((group) =>
      group.tools.map((tool) => [getAppProvidedToolTaskName(group.name, tool.name), tool] as const)
    )
  )
  const results = new Map<string, Promise<Schema.Json>>()
  const finished = new Set<string>()
  let epoch = 0
  return {
    getCatalog: () => catalog,
    executeCallback({ callbackId, name, arguments: input }) {
      const known = results.get(callbackId)
      if (known) return known
      const result = executeTool({ name, input, tool: tools.get(name) })
      results.set(callbackId, result)
      const begun = epoch
      const settle = (): void => {
        if (begun === epoch) finished.add(callbackId)
        else results.delete(callbackId)
      }
      result.then(settle, settle)
      return result
    },
    forgetFinished() {
      epoch += 1
      for (const callbackId of finished) results.delete(callbackId)
      finished.clear()
    }
  }
}
