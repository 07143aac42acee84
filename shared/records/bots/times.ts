import { z } from "zod"

/** Nothing can write a moment beyond this as a date, and a page that tries is gone. */
const MAX_TIME_MS = 8.64e15

/** Milliseconds since the epoch. */
export const time = z.number().min(-MAX_TIME_MS).max(MAX_TIME_MS)

/** ISO text. */
export const isoTime = z.string().refine((text) => !Number.isNaN(Date.parse(text)))
