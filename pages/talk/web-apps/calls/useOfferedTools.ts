import { useEffect, useState } from "react"
import {
  getAppProvidedToolTaskName,
  type AppProvidedTool
} from "#shared/records/app-provided-tools/index.ts"
import type { AppProvidedToolsApi } from "../../../parts/app-provided-tools/index.ts"
import { listOfferedTools } from "./listOfferedTools.ts"

/** An app may still be loading, and people open it when they are told to. */
const lookEveryMs = 1000

export interface OfferedTools {
  /** By the names that models call them by, each with the name of its group. */
  readonly tools: ReadonlyMap<string, { readonly tool: AppProvidedTool; readonly group: string }>
  /** Whether a tool that is not among them has had the time to get there. */
  readonly isSettled: boolean
}

/** What apps offer here, and now. */
export function useOfferedTools(api: AppProvidedToolsApi | null): OfferedTools {
  const [offered, setOffered] = useState<OfferedTools>({ tools: new Map(), isSettled: false })
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    let isOver = false
    const look = async (isFirst: boolean): Promise<void> => {
      const { appProvidedTools } = api ? await listOfferedTools(api) : {}
      if (isOver) return
      const groups = appProvidedTools?.groups ?? []
      const tools = new Map(
        groups.flatMap(({ name: group, tools }) =>
          tools.map(
            (tool) => [getAppProvidedToolTaskName(group, tool.name), { tool, group }] as const
          )
        )
      )
      setOffered({ tools, isSettled: !isFirst })
      timer = setTimeout(() => void look(false), lookEveryMs)
    }
    void look(true)
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [api])
  return offered
}
