import { z } from "zod"
import { botIdSchema } from "../../records/bots/botIdSchema.ts"
import { ListedKivetSchema } from "../../records/bots/BotState.ts"
import { HIRE_LEVELS } from "../../records/bots/InboxItem.ts"
import { maxCharacters, refuseNameProblem } from "../../records/bots/texts.ts"
import { mutation, nothing, query } from "../route.ts"

export const MAX_ENDED_ASKED = 50

/** The longest value of each, in characters. */
export const NEW_KIVET_LIMITS = {
  name: 40,
  role: 120,
  assignment: 8000,
  updateCadence: 400
} as const

const field = (name: keyof typeof NEW_KIVET_LIMITS) =>
  maxCharacters(
    NEW_KIVET_LIMITS[name],
    (count) => `${name}: ${count} of ${NEW_KIVET_LIMITS[name]} characters`
  )

/** What users may call their bots. */
export const userKivetNameSchema = field("name")
  .min(1)
  .check(({ value, issues }) => refuseNameProblem(value, issues))

const HireInputSchema = z.object({
  name: userKivetNameSchema,
  role: field("role"),
  /** The job, in the user's words. */
  assignment: field("assignment").min(1),
  /** How often it reports. */
  updateCadence: field("updateCadence").optional(),
  /** Words of its look. */
  look: z.record(z.string(), z.string()).optional(),
  /** Under one key it is hired once, however often it is asked for. */
  idempotencyKey: z.string()
})
export type HireInput = z.input<typeof HireInputSchema>

const KivetListSchema = z.object({ kivets: z.array(ListedKivetSchema), maxKivets: z.int() })
export type KivetList = z.infer<typeof KivetListSchema>

/** A user's bots. */
export const kivetRoutes = {
  list: query(nothing, KivetListSchema),
  /** Those of them that have ended. */
  ended: query(
    z.object({ botIds: z.array(z.string()).max(MAX_ENDED_ASKED) }),
    z.object({
      ended: z.array(
        z.object({
          botId: z.string(),
          name: z.string(),
          /** Why, in words for people. */
          endedFor: z.string().nullable()
        })
      )
    })
  ),
  /** Refused with "name_taken" or "too_many_kivets". */
  hire: mutation(HireInputSchema, z.object({ botId: z.string() })),
  /**
   * Gives it another name or look; null for the look that it came with. Refused with "name_taken", and with
   * UNPROCESSABLE_CONTENT while the bot is being brought up to date.
   */
  update: mutation(
    z.object({
      botId: z.string(),
      name: userKivetNameSchema.optional(),
      look: z.record(z.string(), z.string()).nullish()
    }),
    nothing
  ),
  /** How much it may do with one app. */
  setLevel: mutation(
    z.object({ botId: z.string(), server: z.string(), level: z.enum(HIRE_LEVELS) }),
    nothing
  ),
  /** From then on it asks again. */
  revokeRule: mutation(z.object({ botId: z.string(), ruleId: z.string() }), nothing),
  /** Never the chief. Its documents stay. */
  archive: mutation(z.object({ botId: botIdSchema }), nothing)
}
