import { z } from "zod"

/** A moment. The procedures carry it as it is, a line of a reply as ISO text. */
export const dateTime = z.union([
  z.date(),
  z.iso.datetime({ offset: true }).transform((text) => new Date(text))
])
