import { z } from "zod"
import { procedure, router } from "./procedures.ts"

/** By a feature's name, what it remembers of the user, such as an order or what is folded. */
const featureMetadataSchema = z.record(z.string(), z.record(z.string(), z.unknown()))

const featureChange = z.object({
  feature: z.string(),
  /** Only these fields change. */
  data: z.record(z.string(), z.unknown())
})

export type FeatureMetadata = z.infer<typeof featureMetadataSchema>

export interface FeatureMetadataHandlers {
  readonly all: () => FeatureMetadata
  readonly update: (change: z.infer<typeof featureChange>) => void
}

export const featureMetadataRouter = (handlers: FeatureMetadataHandlers) =>
  router({
    all: procedure.output(featureMetadataSchema).query(() => handlers.all()),
    update: procedure.input(featureChange).mutation(({ input }) => handlers.update(input))
  })
