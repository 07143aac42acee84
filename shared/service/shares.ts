import { z } from "zod"

/** What a share allows, by the service's own names. */
export const primitiveRelationSchema = z.enum(["viewer", "editor"])

/** Who is given a thing: everybody in a workspace, several people, or one. */
const shareSubjectSchema = z.union([
  z.object({ workspace: z.string() }),
  z.object({ groupId: z.string() }),
  z.object({ userId: z.string() })
])

export const shareSchema = z.object({
  subject: shareSubjectSchema,
  /** One that is not known counts as the weakest. */
  relation: z.string()
})

/** A share of people: that of the workspace follows from the thing's scope. */
const shareChangeSchema = z.object({
  subject: z.union([z.object({ groupId: z.string() }), z.object({ userId: z.string() })]),
  relation: primitiveRelationSchema
})

/** What is removed and added in one change changes a relation. */
export const sharesChangeSchema = z.object({
  add: z.array(shareChangeSchema).max(200),
  remove: z.array(shareChangeSchema).max(200)
})

export type PrimitiveRelation = z.infer<typeof primitiveRelationSchema>
export type Share = z.infer<typeof shareSchema>
export type ShareChange = z.infer<typeof shareChangeSchema>
export type SharesChange = z.infer<typeof sharesChangeSchema>
