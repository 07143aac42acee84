import { z } from "zod"
import { time } from "./times.ts"

/** Who drives a browser. The user does until `until`, by the service's clock. */
const driverSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("you"), until: time }),
  z.object({ kind: z.literal("nobody") }),
  /** The user, for another one of their bots. */
  z.object({ kind: z.literal("elsewhere"), botId: z.string(), until: time })
])
export type BrowserDriver = z.infer<typeof driverSchema>

export const HeldBrowserSchema = z.object({
  state: z.enum(["not_set_up", "unavailable", "starting", "running", "paused"]),
  driver: driverSchema
})
export type HeldBrowser = z.infer<typeof HeldBrowserSchema>

/** Something that a bot has read. */
export const SourceRecordSchema = z.object({
  uri: z.string(),
  /** "web", or the kind of the connector that it came through. */
  kind: z.string(),
  title: z.string(),
  href: z.string().nullable(),
  connector: z.string().nullable(),
  connectorName: z.string().nullable(),
  connectorIconUrl: z.string().nullable(),
  /** The newest first. */
  sightings: z.array(z.object({ threadId: z.string(), seenAt: time }))
})
export type SourceRecord = z.infer<typeof SourceRecordSchema>
