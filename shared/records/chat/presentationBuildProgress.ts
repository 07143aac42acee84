import { z } from "zod"

/** How far the assistant has come with a presentation. */
export const presentationBuildProgressSchema = z.object({
  stage: z.enum(["plan", "write", "build", "review", "deliver"]),
  isRevising: z.boolean(),
  slideCount: z.int().nullable(),
  /** Number of the slide that is being worked on. */
  currentSlide: z.int().nullable(),
  /** Where the deck so far is, as another one for each `deckVersion`. Empty before there is one. */
  deckPath: z.string(),
  deckVersion: z.int(),
  /** Numbers of slides. */
  reviewedSlides: z.array(z.int()).readonly(),
  warnedSlides: z.array(z.int()).readonly(),
  isReconnecting: z.boolean().optional()
})

export type PresentationBuildProgress = z.infer<typeof presentationBuildProgressSchema>
