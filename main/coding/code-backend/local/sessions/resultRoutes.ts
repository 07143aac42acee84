/*
 * Answers questions about the artifacts, worktrees and subscriptions of a session, and passes on
 * the few actions they allow. Each route first gets a connection from connectionOf, then sends one
 * request over it with the session's id. Artifacts and worktrees come from the same request, so
 * both list routes share readResults. Answers that carry data are parsed against a schema and
 * turned into the shapes the pages use.
 */
import { GitWorktreeSchema } from "#shared/desktop/agent-runtime/projects.ts"
import {
  ArtifactsListResponseSchema,
  ArtifactsRunActionResponseSchema,
  SubscriptionsListResponseSchema,
  SubscriptionsSetResponseSchema
} from "#shared/desktop/agent-runtime/sideWork.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import {
  AppServerCodeInputError,
  AppServerResponseError,
  sessionArtifactFromAppServer,
  subscriptionFromAppServer
} from "../../../agent-runtime/index.ts"
import { findSession } from "../findSession.ts"
import type { Answer, Input, SessionsBackend } from "./SessionsBackend.ts"
import { toCheckout } from "./toCheckout.ts"

const logger = getLogger("code-backend")

/** The service that has the pull request would not do it. Its words may be shown. */
export class AppServerArtifactActionRefusedError extends AppServerResponseError {
  /**
   * Code, message and data are carried over unchanged, and the class still extends
   * AppServerResponseError. A handler for the general error therefore keeps working, while a
   * narrower one can pick out refusals.
   */
  constructor({ code, data, message }: AppServerResponseError) {
    super(code, message, data)
  }
}

/** What came of a session. Asks whoever has it, and opens nothing. */
export function makeResultRoutes(backend: SessionsBackend) {
  const { attachedSessions, catalogueConnection, creation } = backend
  // An attached session is asked over its own connection. For one that isn't attached, the
  // catalogue's connection does, so these routes work on closed sessions too.
  const connectionOf = async (sessionId: string) =>
    attachedSessions.get(sessionId)?.connection ?? catalogueConnection()

  const readResults = async (sessionId: string) =>
    (await connectionOf(sessionId)).requestParsed(
      "artifacts/list",
      { sessionId },
      ArtifactsListResponseSchema
    )

  return {
    async listArtifacts({ sessionId }: Input<"listArtifacts">): Answer<"listArtifacts"> {
      const { artifacts } = await readResults(sessionId)
      // The request asks for no page and the answer holds the whole list, so there is never a next
      // cursor.
      return { artifacts: creation.validArtifacts(sessionId, artifacts), nextCursor: null }
    },

    async listWorktrees({ sessionId }: Input<"listWorktrees">): Answer<"listWorktrees"> {
      // The two reads don't depend on each other and run side by side. If either fails, the route
      // fails: without the session's state there is no cwd to compare the worktrees with.
      const [{ worktrees }, { state }] = await Promise.all([
        readResults(sessionId),
        findSession(backend, sessionId)
      ])
      return {
        worktrees: worktrees.flatMap((listed) => {
          // Each entry is parsed by itself, so a malformed one costs only its own place: it is
          // logged and becomes an empty list, which flatMap removes.
          const { data: worktree, error } = GitWorktreeSchema.safeParse(listed)
          if (worktree) return toCheckout(worktree, state.session.cwd)
          logger.debug(
            `Dropping malformed worktree for local session ${sessionId}: ${error.message}`
          )
          return []
        })
      }
    },

    async markArtifactsViewed({
      sessionId,
      artifactIds
    }: Input<"markArtifactsViewed">): Answer<"markArtifactsViewed"> {
      // The input type lets the id be absent, but it is needed both to choose the connection and
      // to fill in the request.
      if (sessionId === undefined) {
        throw new AppServerCodeInputError("markArtifactsViewed requires the owning session id")
      }
      const connection = await connectionOf(sessionId)
      await connection.request("artifacts/markViewed", { sessionId, artifactIds })
    },

    async syncArtifacts({ sessionId }: Input<"syncArtifacts">): Answer<"syncArtifacts"> {
      await (await connectionOf(sessionId)).request("artifacts/sync", { sessionId })
    },

    async runArtifactAction(input: Input<"runArtifactAction">): Answer<"runArtifactAction"> {
      const connection = await connectionOf(input.sessionId)
      try {
        const { artifact } = await connection.requestParsed(
          "artifacts/runAction",
          input,
          ArtifactsRunActionResponseSchema
        )
        return { artifact: sessionArtifactFromAppServer(artifact) }
      } catch (error) {
        // Only the code invalid_request counts as a refusal. A not_found or a lost connection is
        // thrown on as it came, so its words aren't marked as fit to show.
        const isRefused =
          error instanceof AppServerResponseError && error.code === "invalid_request"
        throw isRefused ? new AppServerArtifactActionRefusedError(error) : error
      }
    },

    async listSubscriptions({
      sessionId
    }: Input<"listSubscriptions">): Answer<"listSubscriptions"> {
      // Subscriptions are asked for under the id that appServerSessionId gives, whereas the
      // artifact requests send the id as it came in. Keep the two apart when adding a route.
      const { available, subscriptions } = await (
        await connectionOf(sessionId)
      ).requestParsed(
        "subscriptions/list",
        { sessionId: backend.appServerSessionId(sessionId) },
        SubscriptionsListResponseSchema
      )
      return { available, subscriptions: subscriptions.map(subscriptionFromAppServer) }
    },

    async setSubscription({
      sessionId,
      ...change
    }: Input<"setSubscription">): Answer<"setSubscription"> {
      const { subscription } = await (
        await connectionOf(sessionId)
      ).requestParsed(
        "subscriptions/set",
        { sessionId: backend.appServerSessionId(sessionId), ...change },
        SubscriptionsSetResponseSchema
      )
      return { subscription: subscriptionFromAppServer(subscription) }
    }
  }
}
