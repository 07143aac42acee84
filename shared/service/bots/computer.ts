import { z } from "zod"
import { isoTime } from "../../records/bots/times.ts"
import { mutation, nothing, query } from "../route.ts"

const ofBot = z.object({ botId: z.string() })
/** Of the service, in milliseconds: what ends, ends by its clock. */
const now = z.number()

/** A page of the service's, for a frame. The address is a key: whoever has it can watch. */
const ticket = { url: z.string(), expiresAt: z.number() }

const NetworkSchema = z.object({
  /** The only websites that it may reach, with all that is below them. Null for every website. */
  domains: z.array(z.string()).nullable()
})
export type ComputerNetwork = z.infer<typeof NetworkSchema>

/**
 * The computer that a person's bots share. Each has its own browser there. What is refused says why in
 * `computerCode`.
 */
export const computerRoutes = {
  watch: mutation(ofBot, z.object({ ...ticket, now })),
  terminal: mutation(
    ofBot,
    z.discriminatedUnion("state", [
      z.object({ state: z.enum(["not_set_up", "busy"]), now }),
      z.object({ state: z.literal("ready"), ...ticket, now })
    ])
  ),
  /**
   * Asked again while its user is at work, the hold lasts longer. With `isHeld` it is refused where nobody drives any
   * more: the browser may just have been given back in another window.
   */
  takeOver: mutation(
    ofBot.extend({ isHeld: z.boolean().optional() }),
    z.object({ until: z.number(), now })
  ),
  giveBack: mutation(ofBot, nothing),
  signIns: query(
    nothing,
    z.object({
      signIns: z.array(
        z.object({
          site: z.string(),
          account: z.string().nullable(),
          since: isoTime,
          lastUsedAt: isoTime.nullable(),
          lastUsedBy: z.object({ botId: z.string() }).nullable()
        })
      )
    })
  ),
  /** Signed in nowhere any more, with all that its browsers knew. False while somebody drives. */
  signOutEverywhere: mutation(nothing, z.object({ done: z.boolean() })),
  network: query(nothing, NetworkSchema),
  /** A name that is none is refused with BAD_REQUEST, and "domains.3: why". */
  setNetwork: mutation(NetworkSchema, NetworkSchema)
}
export type SignIn = z.infer<typeof computerRoutes.signIns.output>["signIns"][number]
