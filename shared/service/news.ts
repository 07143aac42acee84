import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const articleRequest = z.object({
  articleId: z.string(),
  /** The answer that cites it: nobody else may read it. */
  chatId: z.string(),
  messageId: z.string(),
  messageVersion: z.int()
})

const articleSchema = z.object({ paragraphs: z.array(z.string()) })

export interface NewsHandlers {
  readonly article: (request: z.infer<typeof articleRequest>) => z.infer<typeof articleSchema>
}

/** Articles of news agencies that the service has a licence for. */
export const newsRouter = (handlers: NewsHandlers) =>
  router({
    article: procedure
      .input(articleRequest)
      .output(articleSchema)
      .query(({ input }) => handlers.article(input))
  })
