import { z } from "zod"
import { pactl } from "./pactl.ts"

const sourceOutputs = z.array(
  z.object({
    index: z.number(),
    source: z.number(),
    corked: z.boolean().default(false),
    resample_method: z.string().nullish(),
    properties: z.record(z.string(), z.string()).default({})
  })
)
/** A program that listens to a source. */
export type SourceOutput = z.infer<typeof sourceOutputs>[number]

export const listSourceOutputs = async (): Promise<readonly SourceOutput[]> =>
  sourceOutputs.parse(JSON.parse(await pactl("-f", "json", "list", "source-outputs")))

/** In a sandbox it may be the number of another process outside. */
export const readProcessId = ({ properties }: SourceOutput): number | null =>
  Number(properties["application.process.id"]) || null
