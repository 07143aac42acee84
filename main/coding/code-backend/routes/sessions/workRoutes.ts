import type { sessionWorkRoutes } from "#shared/service/code/routes/sessionWork.ts"
import type { CodeImplementation } from "../../contract/implementCodeContract.ts"
import { notServedByThisHost } from "../../errors/refusals.ts"
import { backgroundProcessOutputStream } from "../backgroundProcessOutputStream.ts"
import { LOCAL_MCP_APPS_ONLY, localMcpAppServer } from "../mcp-apps/localMcpAppServer.ts"
import { toMcpAppUiResource } from "../mcp-apps/toMcpAppUiResource.ts"
import type { SessionSources } from "../sessionSources.ts"
import { heldRoutes } from "./heldRoutes.ts"
import { previewLoopSchedule } from "./previewLoopSchedule.ts"

const LOCAL_OUTPUT_ONLY = "Background process output is only available locally."

/** What goes on beside the conversation: goals, loops, helpers, processes, pages of apps. */
export function createSessionWorkRoutes(
  sources: SessionSources,
  isPluginDevicePermissionsDisabled: () => Promise<boolean>
): CodeImplementation<typeof sessionWorkRoutes> {
  const { held, here } = heldRoutes(sources)

  return {
    setGoal: held("setGoal"),
    clearGoal: held("clearGoal"),
    pauseGoal: held("pauseGoal"),
    resumeGoal: held("resumeGoal"),
    createLoop: held("createLoop"),
    updateLoop: held("updateLoop"),
    deleteLoop: held("deleteLoop"),
    previewLoopSchedule: async ({ input }) => ({
      fireTimes: [...previewLoopSchedule(input.schedule, Date.now())]
    }),
    stopSubagents: held("stopSubagents"),
    stopBackgroundProcess: here(
      "stopBackgroundProcess",
      "Background process control is only available locally."
    ),

    async backgroundProcessOutput({ ctx, input }) {
      const target = await sources.target(ctx, input.sessionId)
      if (target.type === "cloud") throw notServedByThisHost(LOCAL_OUTPUT_ONLY)
      const latest = { fromEnd: true, cursor: 0, waitMs: 0 }
      return target.localCode.readBackgroundProcessOutput({ ...input, ...latest })
    },

    async *followBackgroundProcessOutput({ ctx, input }) {
      const target = await sources.target(ctx, input.sessionId)
      if (target.type === "cloud") throw notServedByThisHost(LOCAL_OUTPUT_ONLY)
      const { localCode } = target
      yield* backgroundProcessOutputStream({
        ...input,
        read: (page) => localCode.readBackgroundProcessOutput(page),
        signal: ctx.signal
      })
    },

    async readMcpAppUiResource({ ctx, input }) {
      const { localCode, owner } = await localMcpAppServer(sources, ctx, input.sessionId)
      const [read, devicePermissionsDisabled] = await Promise.all([
        localCode.readMcpAppResource(input),
        isPluginDevicePermissionsDisabled()
      ])
      return toMcpAppUiResource({ ...input, read, owner, devicePermissionsDisabled })
    },

    async readMcpAppResource({ ctx, input }) {
      const target = await sources.target(ctx, input.sessionId)
      if (target.type === "cloud") throw notServedByThisHost(LOCAL_MCP_APPS_ONLY)
      const { contents } = await target.localCode.readMcpAppResource(input)
      return { contents }
    },
    callMcpAppTool: here("callMcpAppTool", LOCAL_MCP_APPS_ONLY)
  }
}
