import { z } from "zod"

/** What a connector of the store is for. */
export const ConnectorTemplateTag = {
  Communication: "communication",
  Productivity: "productivity",
  Development: "development",
  Data: "data",
  Business: "business",
  Other: "other"
} as const

/** By the code of the language. */
const textsByLocale = z.record(z.string(), z.string())

/** What somebody has to say before a connector can be made of a template. */
const storeParameterSchema = z.object({
  key: z.string(),
  name: textsByLocale.optional(),
  type: z.enum(["text", "secret", "select"]),
  /** Of "select". */
  options: z.array(z.object({ value: z.string() })).optional(),
  is_optional: z.boolean().optional()
})

/** A template of the service's store, from which people make connectors of their own. */
export const storeIntegrationSchema = z.object({
  id: z.string(),
  name: textsByLocale,
  description: textsByLocale,
  icon_url: z.string().optional(),
  is_coming_soon: z.boolean().optional(),
  is_popular: z.boolean().optional(),
  tags: z.array(z.enum(ConnectorTemplateTag)),
  auth_type: z.enum(["NO_AUTH", "HTTP", "OAUTH2"]),
  parameters: z.array(storeParameterSchema)
})

export type ConnectorTemplateTag = (typeof ConnectorTemplateTag)[keyof typeof ConnectorTemplateTag]
export type StoreParameter = z.infer<typeof storeParameterSchema>
export type StoreIntegration = z.infer<typeof storeIntegrationSchema>
