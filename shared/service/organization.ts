import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const organizationSchema = z.object({
  id: z.string(),
  name: z.string(),
  /** Under which the organization pays. */
  customerId: z.string().nullable(),
  /** What the asking person is there. */
  role: z.enum(["admin", "member"]),
  /** Host name under which the organization has the service for itself. */
  customDomain: z.string().nullable()
})

export type Organization = z.infer<typeof organizationSchema>

const pageRequest = z.object({
  /** The page, from 1. */
  cursor: z.number().int().positive().default(1),
  pageSize: z.number().int().positive().max(100).default(20),
  query: z.string().optional()
})

const organizationPage = z.object({
  items: z.array(organizationSchema),
  page: z.number().int(),
  pageSize: z.number().int(),
  /** Over all pages. */
  total: z.number().int()
})

const memberSearch = z.object({
  search: z.string().max(200),
  limit: z.number().int().positive().max(100),
  /** Only those who work in the open workspace. */
  restrictToWorkspace: z.boolean()
})

const foundMembers = z.object({
  members: z.array(
    z.object({ uuid: z.string(), name: z.string().nullable(), email: z.string().nullable() })
  )
})

export interface OrganizationHandlers {
  readonly searchMembers: (search: z.output<typeof memberSearch>) => z.infer<typeof foundMembers>
  readonly all: (request: z.output<typeof pageRequest>) => z.infer<typeof organizationPage>
}

export const organizationRouter = (handlers: OrganizationHandlers) =>
  router({
    /** The organizations in which the person may work. */
    all: procedure
      .input(pageRequest)
      .output(organizationPage)
      .query(({ input }) => handlers.all(input)),
    /** People of the open organization, by name or address. */
    searchMembers: procedure
      .input(memberSearch)
      .output(foundMembers)
      .query(({ input }) => handlers.searchMembers(input))
  })
