import { z } from "zod"

/** A source that an answer draws on or cites. */
export const messageReferenceSchema = z.object({
  /** The service writes numbers and texts: compare them as text. */
  id: z.union([z.number(), z.string()]),
  url: z.string().optional(),
  title: z.string(),
  /** The provider, or one of the service's own kinds of source. */
  source: z.string().optional(),
  date: z.string().optional(),
  description: z.string().optional(),
  /** Passages that the service found in it. */
  snippets: z.array(z.string()).optional(),
  favicon: z.string().optional(),
  metadata: z
    .looseObject({
      /** Of a picture, in pixels. */
      width: z.number().optional(),
      height: z.number().optional(),
      /** The page on which a picture was found, and that page's host as people read it. */
      original_page_url: z.string().optional(),
      image_source: z.string().optional()
    })
    .optional()
})

export type MessageReference = z.infer<typeof messageReferenceSchema>
