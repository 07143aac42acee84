import type { z } from "zod"

/** What a model is told of a component: what it is for, then each prop that has something to say. */
export function describeForModel(description: string | undefined, props: z.ZodObject): string {
  const notes = Object.entries(props.shape).flatMap(([name, field]) => {
    const note = (field as z.ZodType).description
    return note ? [`\`${name}\`: ${note}`] : []
  })
  return [description, ...notes].filter(Boolean).join(" ")
}
