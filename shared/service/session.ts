import { z } from "zod"
import { procedure, router } from "./procedures.ts"

/** Who is signed in, and where in the service the person is at work. */
export const userSessionSchema = z.object({
  user: z.object({
    id: z.string(),
    name: z.string(),
    email: z.string(),
    /** Of those who make the service. */
    isQuorvelTeam: z.boolean(),
    /** Where the person lives, as an ISO 3166 code, when it is known. */
    country: z.string().optional()
  }),
  organization: z.object({
    id: z.string(),
    name: z.string(),
    /** By name. Some flags are switches, others choose one of several ways. */
    featureFlags: z.record(z.string(), z.unknown())
  }),
  workspace: z.object({
    id: z.string(),
    name: z.string(),
    /** An emoji. */
    icon: z.string().nullable()
  })
})

export type UserSession = z.infer<typeof userSessionSchema>
export type FeatureFlags = UserSession["organization"]["featureFlags"]

export interface SessionHandlers {
  readonly setActiveOrganization: (organizationId: string) => void
  readonly setActiveWorkspace: (workspaceId: string) => void
}

export const sessionRouter = (handlers: SessionHandlers) =>
  router({
    /** Opens the workspace of the organization in which the person was last. */
    setActiveOrganization: procedure
      .input(z.object({ organizationId: z.string() }))
      .mutation(({ input }) => handlers.setActiveOrganization(input.organizationId)),
    /** Only a workspace of the active organization can be opened. */
    setActiveWorkspace: procedure
      .input(z.object({ workspaceId: z.string() }))
      .mutation(({ input }) => handlers.setActiveWorkspace(input.workspaceId))
  })
