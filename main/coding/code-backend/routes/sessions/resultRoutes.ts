import type { sessionResultRoutes } from "#shared/service/code/routes/sessionResults.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import type { CodeImplementation } from "../../contract/implementCodeContract.ts"
import type { SessionSources } from "../sessionSources.ts"
import { heldRoutes } from "./heldRoutes.ts"

const logger = getLogger("code-procedures")

/** What came of a session: pull requests and worktrees. */
export function createSessionResultRoutes(
  sources: SessionSources
): CodeImplementation<typeof sessionResultRoutes> {
  const { held } = heldRoutes(sources)

  return {
    listArtifacts: held("listArtifacts"),

    /** One session that can't be read does not hide the others. */
    async listArtifactsBySessions({ callCloud, ctx, input }) {
      const targets = await Promise.all(
        input.sessionIds.map(async (sessionId) => ({
          sessionId,
          target: await sources.target(ctx, sessionId)
        }))
      )
      const cloudIds = targets.flatMap(({ sessionId, target }) =>
        target.type === "cloud" ? [sessionId] : []
      )
      const [here, cloud] = await Promise.all([
        Promise.all(
          targets.map(async ({ sessionId, target }) => {
            if (target.type === "cloud") return []
            try {
              return (await target.localCode.listArtifacts({ sessionId })).artifacts
            } catch (error) {
              const message = "Code session artifacts batch skipped a session"
              logger.warn(message, { error, sessionId })
              return []
            }
          })
        ),
        cloudIds.length > 0 ? callCloud({ sessionIds: cloudIds }) : { artifacts: [] }
      ])
      return { artifacts: [...here.flat(), ...cloud.artifacts] }
    },

    listWorktrees: held("listWorktrees"),
    async markArtifactsViewed({ callCloud, ctx, input }) {
      const { sessionId } = input
      // Only the cloud finds a session by what came of it.
      if (sessionId === undefined) return callCloud()
      const target = await sources.target(ctx, sessionId)
      return target.type === "cloud" ? callCloud() : target.localCode.markArtifactsViewed(input)
    },
    syncArtifacts: held("syncArtifacts"),
    runArtifactAction: held("runArtifactAction"),
    listSubscriptions: held("listSubscriptions"),
    setSubscription: held("setSubscription")
  }
}
