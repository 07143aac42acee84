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

export interface OrganizationHandlers {
  readonly all: (request: z.output<typeof pageRequest>) => z.infer<typeof organizationPage>
}

export const organizationRouter = (handlers: OrganizationHandlers) =>
  router({
    /** The organizations in which the person may work. */
    all: procedure
      .input(pageRequest)
      .output(organizationPage)
      .query(({ input }) => handlers.all(input))
  })
