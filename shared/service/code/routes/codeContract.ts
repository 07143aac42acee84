import { z } from "zod"
import { mutation, resumable, subscription } from "../../route.ts"
import { NotificationSchema } from "../notifications.ts"
import { ImportJobSchema } from "../projects.ts"
import { attachmentRoutes } from "./attachments.ts"
import { gitProviderRoutes, gitRoutes, incidentRoutes } from "./gitProvider.ts"
import { hostRoutes } from "./hosts.ts"
import { pendingAskRoutes } from "./pendingAsks.ts"
import { projectLinkRoutes, projectRoutes } from "./projects.ts"
import { sessionChangeRoutes } from "./sessionChanges.ts"
import { sessionConfigRoutes } from "./sessionConfig.ts"
import { sessionListRoutes } from "./sessionLists.ts"
import { sessionResultRoutes } from "./sessionResults.ts"
import { sessionTurnRoutes } from "./sessionTurns.ts"
import { sessionWorkRoutes } from "./sessionWork.ts"

/**
 * All that pages ask of coding. This machine and the cloud serve the same contract, and a page never
 * needs to know which of them answers.
 */
export const codeContract = {
  sessions: {
    ...sessionListRoutes,
    ...sessionChangeRoutes,
    ...sessionTurnRoutes,
    ...sessionWorkRoutes,
    ...sessionResultRoutes
  },
  git: gitRoutes,
  attachments: attachmentRoutes,
  /** What has changed anywhere, for lists and open sessions. */
  notifications: { events: subscription(z.object(resumable), NotificationSchema) },
  projects: projectRoutes,
  projectLinks: projectLinkRoutes,
  hosts: hostRoutes,
  sessionConfig: sessionConfigRoutes,
  gitProvider: gitProviderRoutes,
  incident: incidentRoutes,
  pendingAsks: pendingAskRoutes,
  imports: { start: mutation(z.object({ harnesses: z.array(z.string()) }), ImportJobSchema) }
}

export type CodeContract = typeof codeContract
