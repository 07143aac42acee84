/*
 * Puts the route groups together into one router over a given cloud client. Session sources are
 * shared by the groups that must know where a session lives, and one `LocalAnswers` is shared by
 * sessions and projects. When late local answers bring news, a notification tells pages to read
 * again. Groups that only the cloud can serve are passed straight through.
 */
import { codeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import { implementCodeContract } from "../contract/implementCodeContract.ts"
import { createAttachmentRoutes } from "./attachmentRoutes.ts"
import { createGitRouter } from "./gitRoutes.ts"
import { createHostRoutes } from "./hostRoutes.ts"
import { LocalAnswers } from "./LocalAnswers.ts"
import { createNotificationRoutes, type LocalNotifications } from "./notificationRoutes.ts"
import { pendingAskRoutes } from "./pendingAskRoutes.ts"
import { createProjectLinkRoutes } from "./projectLinkRoutes.ts"
import { createProjectRoutes } from "./projectRoutes.ts"
import { requireLocalCode } from "./requireLocalCode.ts"
import { createSessionConfigRoutes } from "./sessionConfigRoutes.ts"
import type { SessionModules } from "./SessionModules.ts"
import { createSessionsRouter } from "./sessions/createSessionsRouter.ts"
import { createSessionSources, type SessionSources } from "./sessionSources.ts"

export interface CodeRouterOptions {
  readonly localNotifications: LocalNotifications
  readonly modules: SessionModules
  readonly isPluginDevicePermissionsDisabled: () => Promise<boolean>
  /** Its own without it. */
  readonly sources?: SessionSources
}

export type ServedCodeRouter = ReturnType<typeof createCodeRouter>

/** Serves the whole contract. What it learns of sessions is its own, so that each account has another one. */
export function createCodeRouter(cloud: CodeProcedureClient, options: CodeRouterOptions) {
  // Without `sources` each call makes its own, so two routers share what they learn only if the
  // caller hands both the same object.
  const { localNotifications, sources = createSessionSources(cloud) } = options
  // `LocalAnswers` spaces these calls out: if pages were told at 10000 ms and news comes at 10500,
  // the next notice goes out at about 13000.
  const localAnswers = new LocalAnswers(() => {
    const data = { source: "local", isReachable: true } as const
    localNotifications.publish({ type: "source_changed", data })
  })
  // Sessions and projects get the same `localAnswers`, so one late answer shortens the wait for
  // both.
  return implementCodeContract(codeContract, {
    sessions: createSessionsRouter(sources, localAnswers, options),
    git: createGitRouter(sources),
    attachments: createAttachmentRoutes(sources),
    notifications: createNotificationRoutes(localNotifications),
    projects: createProjectRoutes(cloud.projects, localAnswers),
    projectLinks: createProjectLinkRoutes(cloud.projects),
    hosts: createHostRoutes(sources),
    sessionConfig: createSessionConfigRoutes(sources),
    // Repositories and what troubles the service are known in the cloud alone.
    gitProvider: {
      // With no `catch` here, a failure of the cloud reaches the page as it is.
      connectionStatus: ({ callCloud }) => callCloud(),
      listRepositoryScopes: ({ callCloud }) => callCloud(),
      listRepositories: ({ callCloud }) => callCloud(),
      getConfigurationUrl: ({ callCloud }) => callCloud(),
      serviceStatus: ({ callCloud }) => callCloud()
    },
    incident: { status: ({ callCloud }) => callCloud() },
    pendingAsks: pendingAskRoutes,
    imports: { start: async ({ ctx, input }) => (await requireLocalCode(ctx)).imports.start(input) }
  })(cloud)
}
