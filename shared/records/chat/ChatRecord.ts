import { z } from "zod"
import { dateTime } from "../../helpers/values/dateTime.ts"
import { PERMISSIONS, PRODUCT_TYPES, VISIBILITIES } from "./kinds.ts"

export const visibilitySchema = z.enum(VISIBILITIES)
export const permissionSchema = z.enum(PERMISSIONS)
export const productTypeSchema = z.enum(PRODUCT_TYPES)

export const chatRecordSchema = z.object({
  id: z.string(),
  /** What the chat is called: the user's title, else the one that the service has found. */
  title: z.string(),
  /** Null until the service has found one. */
  generatedTitle: z.string().nullable(),
  userTitle: z.string().nullable(),
  updatedAt: dateTime,
  organizationId: z.string().nullable(),
  projectId: z.string().nullable(),
  permission: permissionSchema,
  features: z.array(z.string()).nullable(),
  /** Ids of the chat's connectors. */
  integrations: z.array(z.string()).nullable(),
  libraries: z.array(z.string()).nullable(),
  pinned: z.boolean(),
  visibility: visibilitySchema,
  createdById: z.string().nullable(),
  createdFrom: z.string().nullable(),
  createdFromScheduledTaskId: z.string().nullable(),
  meetingId: z.string().nullable(),
  /** Of a temporary chat: when the service forgets it. */
  expiredAt: dateTime.nullable(),
  /** When the organization's rules delete the chat, if they do. */
  retentionExpiresAt: dateTime.optional(),
  productType: productTypeSchema,
  /** Copies that were shared. */
  copies: z.array(z.looseObject({ visibility: visibilitySchema }))
})

export type ChatRecord = z.infer<typeof chatRecordSchema>
