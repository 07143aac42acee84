import { z } from "zod"
import { pagedQuery, query } from "../../route.ts"
import { GitCheckoutSchema } from "../projects.ts"

const provider = z.enum(["github", "gitlab"])
const scope = z.object({ provider, ref: z.object({ installationId: z.string() }) })
const serviceStatus = { statusPageUrl: z.string().optional() }

/** The places where people keep their repositories. */
export const gitProviderRoutes = {
  connectionStatus: query(
    z.object({ provider }),
    z.object({
      /** "connected", or why not. */
      status: z.string(),
      approvedHost: z.string().optional()
    })
  ),
  listRepositoryScopes: query(
    z.object({ provider }),
    z.object({
      scopes: z.array(scope.extend({ name: z.string(), avatarUrl: z.string().nullish() }))
    })
  ),
  listRepositories: pagedQuery(
    { source: z.object({ provider, scope: scope.optional() }), searchQuery: z.string().optional() },
    {
      repositories: z.array(
        z.object({
          id: z.string(),
          provider,
          fullName: z.string(),
          cloneUrl: z.string(),
          defaultBranch: z.string()
        })
      ),
      /** On the first page. */
      totalCount: z.number().optional(),
      /** An organization shows its repositories only after a sign-in of its own, at this address. */
      ssoAuthorization: z.object({ organization: z.string(), url: z.string() }).optional(),
      /** The provider takes the connection no more. */
      isReconnectRequired: z.boolean().optional()
    }
  ),
  getConfigurationUrl: query(z.object({ provider }), z.object({ url: z.string() })),
  serviceStatus: query(
    z.object({ provider }),
    z.object({ activeIncidentIds: z.array(z.string()), ...serviceStatus })
  )
}

export const incidentRoutes = {
  status: query(z.void(), z.object({ activeIncidents: z.array(z.unknown()), ...serviceStatus }))
}

export const gitRoutes = {
  checkouts: query(z.object({ sessionId: z.string() }), z.array(GitCheckoutSchema))
}
