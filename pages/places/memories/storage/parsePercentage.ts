import { z } from "zod"

/** From 0 to 1. */
const percentageSchema = z.number().min(0).max(1)

/** A number beyond the ends counts as the end. Anything else throws. */
export function parsePercentage(value: unknown): number {
  const { success, data, error } = percentageSchema.safeParse(value)
  if (success) return data
  if (typeof value === "number" && !Number.isNaN(value)) return Math.min(Math.max(value, 0), 1)
  throw new Error(error.issues.map(({ message }) => message).join(", "))
}
